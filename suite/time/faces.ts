/*
 * Keeps the pictures of faces for each company and marks attendance from them. The handlers share
 * one array per company, the one facesOf gives back, and change it in place. A picture sent in by
 * registerFaceImages enters as pending, decideOnFaces approves, rejects or removes it, and
 * markFaceAttendance considers approved ones alone before it hands the person to recordSwipe. The
 * order of the array carries meaning: the approved picture nearest the end wins.
 */
import type {
  FaceConfiguration,
  FaceImage,
  Recognised,
  Registration,
  RegistrationStats,
  TabType,
} from '#features/time/kiosk/face/face.server'
import { todayOf } from '#suite/calendar'
import { type Company, nameOf, personOf } from '#suite/company'
import { snapshotOf } from '#suite/photos'
import { type Answers, type Asking, kept, refuse } from '#suite/suite'
import { forAdmins, recordSwipe } from './kiosk'

/**
 * The owner's code and the picture itself stay on the server; getFaceImages strips both before it
 * answers.
 */
type Face = FaceImage & { employee: string; picture: Blob }

/**
 * A statusId of 4 has no entry here because it asks for removal, which decideOnFaces handles
 * before it looks up a description.
 */
const statuses = { 1: 'Approved', 2: 'Rejected', 3: 'Pending' } as const

/**
 * One counter serves all companies, so two companies don't share an encodingId. It is raised
 * before use, so the first id is 1.
 */
let lastFace = 0

/**
 * Only builds the record; the caller has to put it into the list of facesOf. The imagePath has the
 * three parts that the images handler splits again.
 */
function addFace(company: Company, employee: string, status: keyof typeof statuses, picture: Blob): Face {
  const encodingId = ++lastFace
  return {
    employee,
    picture,
    encodingId,
    imagePath: `faces/${company.code}/${encodingId}`,
    uploadingStatus: status,
    uploadingStatusDescription: statuses[status],
    uploadedOn: todayOf(company),
  }
}

/** Every registered picture. Two thirds of the staff have some, and a few wait for approval. */
const facesOf = kept(company =>
  company.people.flatMap(({ code }, index) =>
    index % 3 === 2
      ? []
      : [1, 2, 3, 4, 5].map(n =>
          addFace(company, code, index % 4 === 3 && n > 3 ? 3 : 1, snapshotOf(code, index * 47 + n * 3)),
        ),
  ),
)

export const faceConfiguration = kept((): FaceConfiguration => ({ isAzureService: false }))

const ownFaces = (company: Company, code: string) =>
  facesOf(company).filter(({ employee }) => employee === code)

/** Whose registrations the person may see under a tab. */
function peopleOf({ company, person, ...asking }: Asking, tab: TabType) {
  // The result is ignored: the guard works because refuse does not return. Under 'self' the filter
  // compares the code, under any other tab the manager.
  if (tab === 'all') forAdmins({ company, person, ...asking })
  return company.people.filter(
    ({ code, manager }) => tab === 'all' || (tab === 'self' ? code : manager) === person.code,
  )
}

const count = (faces: Face[], status: number) =>
  faces.filter(({ uploadingStatus }) => uploadingStatus === status).length

/**
 * Knows nothing of ownership. Callers for whom one's own pictures are allowed test that first, or
 * an employee without the admin role would be refused.
 */
function mayManage({ company, person }: Asking, employee: string) {
  const isManager = personOf(company, employee).manager === person.code
  return person.roles.includes('admin') || isManager || refuse('This employee is not in your team.')
}

/**
 * Serves both updating and deleting. Entries are applied one after the other, so when the third is
 * refused, the first two have already changed the list.
 */
function decideOnFaces(asking: Asking) {
  const faces = facesOf(asking.company)
  for (const { imageId, statusId } of asking.body.imageApprovalList) {
    const face = faces.find(({ encodingId }) => encodingId === imageId) ?? refuse('This picture is gone.')
    const isOwn = face.employee === asking.person.code
    // Stands before the refusal for one's own pictures, since people may remove their own but not
    // decide on them.
    if (statusId === 4) {
      if (!isOwn) mayManage(asking, face.employee)
      faces.splice(faces.indexOf(face), 1)
      continue
    }
    if (isOwn) return refuse('Somebody else has to decide on your own pictures.')
    mayManage(asking, face.employee)
    face.uploadingStatus = statusId
    face.uploadingStatusDescription = statuses[statusId as 1 | 2]
    // What was approved last stands last.
    faces.push(...faces.splice(faces.indexOf(face), 1))
  }
}

/**
 * Takes files under any field name, in the order of the body, and passes over text fields such as
 * employeeCode.
 */
const picturesIn = (body: Record<string, unknown>) =>
  Object.values(body).filter((value): value is File => value instanceof File)

export const images: Answers['images'] = {
  'faces/*'({ suite, key }) {
    // A key "faces/ABC/7" gives company ABC and id 7. An id that is no number becomes NaN, which
    // equals no encodingId, so the request is refused.
    const [, company, id] = key.split('/')
    const face = facesOf(suite.company(company)).find(({ encodingId }) => encodingId === Number(id))
    return face?.picture ?? refuse('There is no such picture.')
  },
}

export const open: Answers['open'] = ['markFaceAttendance']

/** Whom the pictures show, where somebody says so: nobody here can tell faces apart. */
export const beforeCamera = kept(() => ({ employee: '' }))

/** Whoever was marked on a visit: their mark isn't made again. */
const visitsOf = kept(() => new Set<string>())

export const microService: Answers['microService'] = {
  /** Unless somebody says who it is, it is whoever's picture was approved last. */
  markFaceAttendance({ company, body }): Recognised {
    if (!(body.FileObject instanceof File)) return refuse('There is no picture.')
    const { employee } = beforeCamera(company)
    // Searches from the end, where decideOnFaces puts the latest approval. When an employee is
    // named, the search is narrowed to that person's approved pictures.
    const face = facesOf(company).findLast(
      face => face.uploadingStatus === 1 && (!employee || face.employee === employee),
    )
    if (!face) return refuse('Face does not match', 0, { empName: 'unknown', name: 'unknown' })
    const person = personOf(company, face.employee)
    const visit = `${body.visitId} ${person.code}`
    // Without a visitId every call goes on to recordSwipe. With one, the key also holds the
    // person's code, so two people on the same visit are both recorded.
    if (!body.visitId || !visitsOf(company).has(visit))
      recordSwipe(company, person.code, company.now(), body.location || 'Face kiosk')
    // Remembered after the swipe, so a swipe that fails can be tried again on the same visit.
    visitsOf(company).add(visit)
    const empName = `${nameOf(person)} (${person.code})`
    // A good answer that has something to say.
    return refuse('Attendance marked', 1, { empCode: person.code, empName, name: person.firstName })
  },
  getRegistrationStats(asking): RegistrationStats {
    const people = peopleOf(asking, asking.query.EmployeeType as TabType)
    const faces = people.map(({ code }) => ownFaces(asking.company, code))
    // Counts people, not pictures. Somebody with three approved and two pending pictures adds one
    // to Registered and one to PendingPhoto, so the two needn't sum to Total.
    return {
      Total: people.length,
      Registered: faces.filter(own => count(own, 1)).length,
      PendingPhoto: faces.filter(own => count(own, 3)).length,
    }
  },
  getFaceConfiguration: ({ company }): FaceConfiguration => faceConfiguration(company),
  getFaceRegistrations(asking): Registration[] {
    const { employeeType, pageIndex, pageSize, searchText = '' } = asking.query
    // Pages count from zero here: page 2 of 20 starts at index 40. The search is applied before
    // the cut, so pages run over the matches.
    const first = Number(pageIndex) * Number(pageSize)
    return peopleOf(asking, employeeType as TabType)
      .filter(person => `${nameOf(person)} ${person.code}`.toLowerCase().includes(searchText.toLowerCase()))
      .slice(first, first + Number(pageSize))
      .map(person => {
        const faces = ownFaces(asking.company, person.code)
        return {
          employeeCode: person.code,
          employeeName: nameOf(person),
          employeePhoto: person.photo,
          registered: count(faces, 1),
          pending: count(faces, 3),
        }
      })
  },
  getFaceImages(asking): FaceImage[] {
    const { employeeCode = '' } = asking.query
    if (employeeCode !== asking.person.code) mayManage(asking, employeeCode)
    return ownFaces(asking.company, employeeCode).map(({ picture, employee, ...image }) => image)
  },
  updateFaceImages: decideOnFaces,
  deleteFaceImages: decideOnFaces,
  /** A picture of less than a kilobyte shows no face. */
  checkFaceImages: ({ body }) => picturesIn(body).map(({ size }) => size >= 1024),
  // Goes on with the code from the staff record, not as the body spells it, because ownFaces
  // compares codes exactly. New pictures are pending, whoever sends them.
  registerFaceImages(asking) {
    const { company, person, body } = asking
    const employee = personOf(company, body.employeeCode).code
    if (employee !== person.code) mayManage(asking, employee)
    for (const picture of picturesIn(body)) facesOf(company).push(addFace(company, employee, 3, picture))
  },
}
