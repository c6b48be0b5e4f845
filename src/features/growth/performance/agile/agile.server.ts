/*
 * Reads and changes agile posts through the shared pms client, under the appraisal template that
 * chosenTemplate gives when a call begins. The user's competencies arrive with their own posts
 * inside, while the colleagues' posts come as one flat list that is sorted here. Adding and
 * deleting discard the reply, so a caller has to reload or adjust its own list, whereas a reaction
 * answers with the reactions to show.
 */
import { t } from '#base/translate'
import { loading } from '#frame/loader'
import { toastrMessage } from '#frame/toast'
import { type Id, map, type Read, record, rowsWith, unread } from '#server/read'
import { addsTo, harmless, quiet } from '#server/servers'
import { chosenTemplate } from '../shared/chosenTemplate'
import { hasCode, hasNoOtherCode, listed } from '../shared/listed'
import { type AgilePost, agileFields, agilePosts, agileReactions } from '../shared/posts'
import type { AgileReactionKind } from '../shared/reactions'
import { pms } from '../shared/request'

const competency = record(agileFields)
export type AgileCompetency = Read<typeof competency>

/**
 * Takes the template as a parameter so that addAgileComment can read again under the very template
 * it posted to, even if another one is chosen meanwhile.
 */
const competenciesUnder = (APTemplateId: Id) =>
  pms.get(
    'getMyAgileCompetency',
    { APTemplateId },
    listed('competencies', rowsWith('tblCompetencyMasterID', competency)),
    quiet,
  )

export const getMyAgileCompetency = async () => competenciesUnder(await chosenTemplate())

/**
 * A post without a date counts as 0 and so sorts behind later ones. Reversing an ascending stable
 * sort also turns ties around: dates 1, 2a, 2b come out as 2b, 2a, 1.
 */
const newestFirst = (all: AgilePost[]) =>
  all.toSorted((one, other) => (one.CreateDate ?? 0) - (other.CreateDate ?? 0)).reverse()

export const getMyUniversePosts = async () =>
  pms.get(
    'getMyUniverseAgilePosts',
    { APTemplateId: await chosenTemplate() },
    map(listed('posts', agilePosts), newestFirst),
    {
      quiet: true,
    },
  )

const notPosted = 'Error in agile post, please try again.'

export async function addAgileComment(tblCompetencyMasterID: Id, Comments: string) {
  // The loader starts at once and the function it returns runs when the template has settled, so a
  // failure here does not leave the loader standing.
  const AptemplateId = await chosenTemplate().finally(loading())
  await pms.post(
    'addAgileComment',
    ({ EmployeeId, SignUpId }) => ({
      EmployeeId,
      tblCompetencyMasterID,
      Comments,
      SubscriptionId: SignUpId,
      AptemplateId,
    }),
    unread,
    {
      isDone: hasNoOtherCode,
      fallback: notPosted,
      failure: notPosted,
      ...addsTo(
        async () => (await competenciesUnder(AptemplateId)).flatMap(({ CompetencyPosts }) => CompetencyPosts),
        { Comments },
      ),
    },
  )
}

const notDeleted = 'Error in deletion of post. Please try again.'

export async function pmsDeleteAgilePost({ CompetencyCommentDetailsID }: AgilePost) {
  const query = { AptemplateId: await chosenTemplate(), CompetencyCommentDetailsID }
  // Created after the template is known, so a failure there leaves no message open. Offline there
  // is no message, and finally accepts the undefined.
  const ended = navigator.onLine ? toastrMessage({ message: t('Performing action') }) : undefined
  await pms
    .post('pmsDeleteAgilePost', {}, unread, {
      query,
      loader: false,
      isDone: hasCode,
      fallback: notDeleted,
      failure: notDeleted,
      ...harmless,
    })
    .finally(ended)
}

/** Gives the post's reactions as they are now. The user's own reaction, given again, is taken back. */
export const reactOnAgilePost = (
  { CompetencyCommentDetailsID }: AgilePost,
  ReactDescription: AgileReactionKind,
) =>
  pms.post(
    'reactOnAgilePost',
    ({ EmployeeId }) => ({ EmployeeId, CompetencyCommentDetailsID, ReactDescription }),
    listed('employeesListThoseLikePost', agileReactions),
    { isDone: hasNoOtherCode },
  )
