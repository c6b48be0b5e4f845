/*
 * Keeps the posts that people write about the agile competencies, and answers the requests to
 * list, add, delete and react to them. Each company has one array of posts, obtained through
 * postsOf and changed in place by the handlers, so whatever reads it afterwards sees the change. A
 * request's template id is first turned into a policy, and posts are then matched to that policy
 * by identity. Answers leave through sentPost and the one-element array that success builds.
 */
import { type Company, nameOf, type Person, personOf } from '#suite/company'
import { type Answers, type Asking, kept, refuse } from '#suite/suite'
import { mustBeOpen, policyOf, policyOfTemplate, type StoredPolicy } from './policies'
import { sentComment } from './views'

interface StoredPost {
  id: number
  policy: StoredPolicy
  competency: number
  author: Person
  text: string
  /** In ms. */
  time: number
  /**
   * Keyed by person, so each has at most one reaction to a post.
   */
  reactions: Map<Person, string>
}

const competencies = [
  { id: 1, name: 'Accountability', description: 'You keep your word, and own the result.' },
  { id: 2, name: 'Innovation', description: 'You find a better way, and try it.' },
  { id: 3, name: 'Teamwork', description: null },
]

/** Author, competency, text, and who reacted how. */
const samples: [string, number, string, Record<string, string>][] = [
  [
    'E1001',
    1,
    'Found why loom 7 kept stopping, and stayed until it ran.',
    { M1001: 'Clap', E1003: 'Like', E1004: 'Insightful' },
  ],
  ['E1002', 3, 'Swapped shifts so that the new operators had a lead beside them.', { E1001: 'Like' }],
  ['E1003', 2, 'A photo chart of weaving faults now hangs at every table.', { E1002: 'Insightful' }],
  ['E1004', 1, 'All preventive checks of the quarter were done on time.', {}],
  ['E1004', 2, 'Built a jig that halves the time to change a reed.', { M1001: 'Clap' }],
]

/**
 * Builds the starting posts from the samples, numbered from 801 and three days apart: index 0
 * becomes 801, dated 20 days back, and index 4 becomes 805, dated 8 days back. The handlers push
 * to and splice this very array, so they depend on getting the same one at each call.
 */
const postsOf = kept((company): StoredPost[] =>
  samples.map(([code, competency, text, reactions], index) => ({
    id: 801 + index,
    policy: policyOf(company, 'this'),
    competency,
    author: personOf(company, code),
    text,
    time: company.now() - (20 - 3 * index) * 86_400_000,
    reactions: new Map(Object.entries(reactions).map(([who, kind]) => [personOf(company, who), kind])),
  })),
)

const sentReactions = ({ reactions }: StoredPost) =>
  [...reactions].map(([who, kind]) => ({
    EmployeeCode: who.code,
    EmployeeName: nameOf(who),
    ReactDescription: kind,
  }))

/**
 * A post without reactions carries null here instead of an empty list, while reactOnAgilePost
 * answers with an empty list once the last reaction is gone.
 */
const sentPost = (post: StoredPost) => ({
  CompetencyCommentDetailsID: post.id,
  Comments: post.text,
  CreateDate: sentComment(post).CreatedDate,
  EmployeeCode: post.author.code,
  EmployeeName: nameOf(post.author),
  CompetencyName: competencies.find(({ id }) => id === post.competency)?.name,
  employeesListThoseLikePost: post.reactions.size ? sentReactions(post) : null,
})

/** Every competency, with what the person has posted on it in this policy. */
export const sentAgile = (company: Company, policy: StoredPolicy, person: Person) =>
  competencies.map(({ id, name, description }) => ({
    tblCompetencyMasterID: id,
    CompetencyName: name,
    CompetencyDescription: description,
    CompetencyPosts: postsOf(company)
      .filter(post => post.policy === policy && post.author === person && post.competency === id)
      .map(sentPost),
  }))

/** How these requests say that all is well. */
export const success = <More extends object>(more = {} as More, Message = 'Success') => [
  { Code: 1, Message, ...more },
]

/**
 * Searches the posts of the whole company, whatever their policy or author; callers check
 * ownership or openness themselves. Number() accepts ids from a query as well as from a body.
 */
const postOf = ({ company }: Asking, id: unknown) =>
  postsOf(company).find(post => post.id === Number(id)) ?? refuse('There is no such post.')

export const pms: Answers['pms'] = {
  getMyAgileCompetency: ({ company, person, query }) =>
    success({ competencies: sentAgile(company, policyOfTemplate(company, query.APTemplateId), person) }),

  // The counterpart of getMyAgileCompetency: the posts of everyone but the asker, as one flat list
  // instead of grouped by competency.
  getMyUniverseAgilePosts({ company, person, query }) {
    const policy = policyOfTemplate(company, query.APTemplateId)
    return success({
      posts: postsOf(company)
        .filter(post => post.policy === policy && post.author !== person)
        .map(sentPost),
    })
  },

  addAgileComment({ company, person, body }) {
    const policy = policyOfTemplate(company, body.AptemplateId)
    // Comes before the push, so a refusal leaves the posts as they were.
    mustBeOpen(company, policy, 'Agile')
    const posts = postsOf(company)
    // The new id is one above the highest in use: 806 after the five samples. The 800 keeps
    // Math.max from giving -Infinity when no posts are left, so that numbering then starts at 801
    // again.
    posts.push({
      id: Math.max(800, ...posts.map(({ id }) => id)) + 1,
      policy,
      competency: Number(body.tblCompetencyMasterID),
      author: person,
      text: body.Comments,
      time: company.now(),
      reactions: new Map(),
    })
    return success()
  },

  pmsDeleteAgilePost(asking) {
    const posts = postsOf(asking.company)
    const post = postOf(asking, asking.query.CompetencyCommentDetailsID)
    // Someone else's post is answered with Code 0 in the usual array, whereas an unknown id is
    // refused in postOf.
    if (post.author !== asking.person) return [{ Code: 0, Message: 'This post is not yours.' }]
    posts.splice(posts.indexOf(post), 1)
    return success()
  },

  reactOnAgilePost(asking) {
    const { company, person, body } = asking
    const post = postOf(asking, body.CompetencyCommentDetailsID)
    mustBeOpen(company, post.policy, 'Agile')
    // Works as a switch: sending 'Like' on top of one's own 'Like' takes it back, and sending
    // 'Clap' replaces it.
    if (post.reactions.get(person) === body.ReactDescription) post.reactions.delete(person)
    else post.reactions.set(person, body.ReactDescription)
    return success({ employeesListThoseLikePost: sentReactions(post) })
  },
}
