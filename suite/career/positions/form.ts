/*
 * Supplies the transfer form with its data: the person being moved, the actions on offer, vacant
 * target positions, approvers and changeable attributes. Methods about a position that somebody
 * holds go through `positionInCare`, which ties the answer to the person asking; those about
 * targets use `mustLead` instead. `waitingTransfers` marks positions that are already part of a
 * transfer, so the form can show this and leave out targets that are taken. Nothing is stored
 * here, so the calls can come in any order.
 */
import { addDays } from '#base/days'
import { todayOf } from '#suite/calendar'
import { type Company, findPerson, nameOf, type Person } from '#suite/company'
import { requestsOf, waitsFor } from '#suite/requests'
import { inPart } from '#suite/sent'
import { type Answers, type Asking, refuse } from '#suite/suite'
import {
  actionTypeOf,
  actionTypes,
  assignedTypes,
  assignPosOf,
  checklistItems,
  daysAhead,
  daysBack,
  higherScale,
  lettersOf,
} from './actionTypes'
import {
  findPosition,
  holderUnitsOf,
  managerAt,
  mustBeAdmin,
  positionHeldBy,
  positionInCare,
  positionOf,
  positionsOf,
} from './store'
import { attributeRows, type TypeName, type Units, unitName } from './units'
import { waitingTransfers } from './waiting'

/** The holder's manager; the other manager, where that one starts the transfer. */
export function approverOf(company: Company, holder: Person, starter: Person) {
  const managers = company.people.filter(({ roles }) => roles.includes('manager'))
  const usual = findPerson(company, holder.manager)
  // The usual manager comes first, then the others in the company's order, skipping the starter
  // and the holder. If the holder's manager M1 starts the transfer, another manager M2 approves
  // it. With nobody else left it falls back to M1, and to the starter if the holder has no
  // manager.
  return [usual, ...managers].find(one => one && one !== starter && one !== holder) ?? usual ?? starter
}

/**
 * The form expects a list, so one person becomes a list of one; nobody gives null, not an empty
 * list.
 */
const cards = (person?: Person) =>
  person
    ? [
        {
          approverName: nameOf(person),
          positionDescription: person.designation,
          email: person.email,
          employeephoto: null,
        },
      ]
    : null

/**
 * The same rows as `attributeRows` gives, under lower-case keys. Only branches get a code, made
 * from their id: 7 becomes 'B7'.
 */
const lowerCased = (company: Company, units: Units) =>
  attributeRows(company, units).map(row =>
    inPart({
      attributetypedescription: row.attributeTypeDescription,
      attributetypeunitdescription: row.attributeTypeUnitDescription,
      attributetypeunitid: row.attributeTypeUnitID,
      attributetypeunitcode: row.attributeTypeDescription === 'Branch' ? `B${row.attributeTypeUnitID}` : null,
    }),
  )

/**
 * Managers pass at once, and anyone else has to be an admin.
 */
function mustLead({ person }: Asking) {
  if (!person.roles.includes('manager')) mustBeAdmin({ person })
}

function pendingOf(company: Company, { code }: Person) {
  // `waitsFor` gives the code of the person a request waits for, so as a filter it keeps the
  // requests that still wait for somebody.
  const waiting = requestsOf(company).filter(waitsFor)
  return ['LMS', 'TNA', 'CLAIM'].map(moduleCode => {
    // Compared in capitals, because the modules are not written alike everywhere: 'TnA' has to
    // count as 'TNA'.
    const own = waiting.filter(({ module }) => module.toUpperCase() === moduleCode)
    return {
      moduleCode,
      transCountasSelf: own.filter(({ employee }) => employee === code).length,
      transCountasManager: own.filter(request => waitsFor(request) === code).length,
    }
  })
}

/** The designation comes twice, first without a unit. */
function employeeAttributes(asking: Asking, changeable: TypeName[]) {
  // The query names an employee, but the right to look is checked on a position, so the position
  // held is found first.
  const held =
    positionHeldBy(asking.company, asking.query.Empcode) ?? refuse('This employee holds no position.')
  const { position } = positionInCare(asking, held.code)
  const rows = [
    ...attributeRows(asking.company, {}, ['Designation']),
    ...attributeRows(asking.company, holderUnitsOf(position), [
      'Department',
      'Designation',
      'Grade',
      'Location',
      'State',
    ]),
  ]
  // All rows are returned, and the flag tells which may be changed. Both designation rows get the
  // same flag, as it depends on the type alone.
  return {
    lstEmployeeAttributeDetails: rows.map(row => ({
      ...row,
      isAppicable: changeable.includes(row.attributeTypeDescription),
    })),
  }
}

function vacanciesFor({ company, query }: Asking) {
  const wanted = { Circle: query.CircleId, Branch: query.BranchId, Department: query.DepartmentId }
  // Positions store unit names while the query sends ids, so each id is turned into its name
  // before comparing. A filter that is not sent lets everything through; with none sent, all
  // vacant positions match.
  return positionsOf(company).filter(
    ({ holder, units }) =>
      !holder &&
      Object.entries(wanted).every(
        ([type, id]) => !id || units[type as TypeName] === unitName(company, type as TypeName, id),
      ),
  )
}

export const microService: Answers['microService'] = {
  getPositionCodeEmpTransferDeatils(asking) {
    const { position, holder } = positionInCare(asking, asking.query.PositionCode)
    // A holder without a start date counts as being here since joining. In both cases the last
    // effective date below is null, since no move has taken place.
    const since = position.since ?? holder.joined
    // The last promotion date is not looked up: it is twice `daysBack`, so 60 days, before today.
    // `daysAhead` is passed on as it is.
    return [
      {
        name: nameOf(holder),
        email: holder.email,
        connumber: holder.mobile,
        positioncode: position.code,
        employeephoto: holder.photo || null,
        doj: `${holder.joined}T00:00:00`,
        lastEffDate: since === holder.joined ? null : `${since}T00:00:00`,
        promotionLastEffDate: `${addDays(todayOf(asking.company), -2 * daysBack)}T00:00:00`,
        salaryStopLastEffDate: null,
        istransferinitiated: waitingTransfers(asking.company).some(({ from }) => from === position.code),
        isTransferOnSameDate: 0,
        isWithAssignPos: assignPosOf(holder.code, asking.query.ScreenType),
        noOfDaystoPriorEOD: daysAhead,
        officeOrderDate: '2',
      },
    ]
  },

  /** Without a position it gives what is the same for all. All but plain transfers is for HR to start. */
  getTransferInitiateMasterData(asking) {
    const { company, person, query } = asking
    // Stays undefined without a position code, which makes the attributes and the pending counts
    // null below.
    const held = query.PositionCode ? positionInCare(asking, query.PositionCode) : undefined
    return {
      transactionDetails: assignedTypes,
      attributeDetails: [
        { fieldCode: 'ActionType', fieldDesc: 'Action Type', isMandatory: true },
        { fieldCode: 'ReasonType', fieldDesc: 'Reason for Transfer', isMandatory: true },
        { fieldCode: 'ApplicableLetter', fieldDesc: 'Applicable Letter', isMandatory: null },
        { fieldCode: 'UploadAttachment', fieldDesc: 'Upload Attachment', isMandatory: true },
      ],
      transferActionMaster: [
        { actionTypeID: 0, actionTypeDes: 'Select' },
        ...Object.entries(actionTypes)
          .filter(([, { name }]) => name === 'Transfer' || person.roles.includes('admin'))
          .map(([id, { name }]) => ({ actionTypeID: Number(id), actionTypeDes: name })),
      ],
      transferConfig: [
        { keyName: 'NoOfDaysForMinEffDate', keyvalue: String(daysBack) },
        { keyName: 'DisclaimerText', keyvalue: 'I confirm that these details are correct.' },
      ],
      positionAttributes: held ? lowerCased(company, holderUnitsOf(held.position)) : null,
      pendingTransactions: held ? pendingOf(company, held.holder) : null,
    }
  },

  getPositionCodeTrasferActionWiseDeatils(asking) {
    const { company, person, query } = asking
    const { holder } = positionInCare(asking, query.PositionCode)
    const action = actionTypeOf(query.ActionTypeID)
    // Reason 1024 sets both flags to '1' and other reasons get '0'. These are strings, whereas
    // `isFitment` is the number 0 or 1.
    const flag = (id: number) => (id === higherScale ? '1' : '0')
    return {
      isFitment: Number(action.name === 'Fitment'),
      transferReason: action.reasons.map(([id, name]) => ({
        id,
        name,
        isHighScale: flag(id),
        isPayrol: flag(id),
      })),
      letters: lettersOf(action),
      checklist: checklistItems.map(({ id, checklistName }) => ({ id, checklistName })),
      presentApprovers: cards(approverOf(company, holder, person)),
      payrollApprovers: cards(findPerson(company, 'E1012'))?.map(card => ({ ...card, email: null })),
      finalApprovers: action.name === 'Deputation' ? cards(findPerson(company, 'H1001')) : null,
    }
  },

  loadToPositionCode(asking) {
    mustLead(asking)
    // The transfer already waiting from this very position is left out, so that its own target can
    // still be chosen when the form is opened again.
    const others = waitingTransfers(asking.company).filter(({ from }) => from !== asking.query.PositionCode)
    // Transfers without a target add undefined here, which matches no position code.
    const taken = others.map(({ to }) => to)
    const rows = vacanciesFor(asking)
      .filter(({ code }) => !taken.includes(code))
      .map(({ code, description, units }) => ({
        positionCode: code,
        positionDescription: description,
        positionStatus: 'Vacant',
        branch: units.Branch ?? null,
        department: units.Department ?? null,
      }))
    // Having no vacancy is answered with a refusal and not with an empty list.
    return rows.length ? rows : refuse('No data found')
  },

  getPositionCodeTransferToPositionDetails(asking) {
    mustLead(asking)
    const { company, query } = asking
    return { positionCodeDeatils: lowerCased(company, positionOf(company, query.PositionCode).units) }
  },

  posCodeApprovers(asking) {
    positionInCare(asking, asking.query.PositionCode)
    // The chosen target counts even if it does not match the filters. Without one, the first
    // vacancy that matches stands in, and if there is none either, the answer is null.
    const target = findPosition(asking.company, asking.query.ToPositionCode) ?? vacanciesFor(asking)[0]
    return cards(target && managerAt(asking.company, target))
  },

  // The code is derived and not stored, so asking again gives the same one: POS205 gives
  // 'T-POS205'.
  getInTransitTempPosition: asking => [
    { tempPosCode: `T-${positionInCare(asking, asking.query.PositionCode).position.code}` },
  ],

  // A promotion may change designation and grade, a deputation location and state; the rows are
  // otherwise the same.
  getPromotionEmpAttributeDetails: asking => employeeAttributes(asking, ['Designation', 'Grade']),
  getDeputationEmpAttributeDetails: asking => employeeAttributes(asking, ['Location', 'State']),
}
