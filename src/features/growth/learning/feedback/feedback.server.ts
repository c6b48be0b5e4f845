/*
 * Asks whether a feedback was given and when it is open, and submits the answers. Both requests
 * build their body with `about`, so a session that was asked about is also the one answered for.
 */
import { both, isRecord, map, record, unread, yes } from '#server/read'
import type { Asked } from '#server/servers'
import { harmless } from '#server/servers'
import { learningServerRequest } from '../learning.server'
import { learningChange } from '../learningChange'
import { unixTime } from '../readers'
import type { Response } from './rules'

/** An instructor-led course takes one feedback for each session. */
const about = (feedbackid: string, sessionid?: string) => ({ feedbackid, ...(sessionid && { sessionid }) })

/**
 * `fetchStatus` turns `feedbackstatus` into `isAttempted` and passes both times on.
 */
const status = record({ feedbackstatus: yes, startTime: unixTime, endTime: unixTime })

/** An empty reply says, too, that the feedback was given. */
export const fetchStatus = (feedbackId: string, sessionId?: string, asked?: Asked) =>
  learningServerRequest(
    'get_feedback_status',
    about(feedbackId, sessionId),
    map(
      both(status, reply => ({ isEmpty: !isRecord(reply) })),
      ({ feedbackstatus, isEmpty, ...window }) => ({ isAttempted: feedbackstatus || isEmpty, ...window }),
    ),
    asked,
  )

/**
 * The answers travel as one JSON string in a single field, beside the ids.
 */
export const submitFeedBackResponse = (feedbackId: string, responses: Response[], sessionId?: string) =>
  learningChange(
    'submit_feedback',
    { ...about(feedbackId, sessionId), responses: JSON.stringify(responses) },
    unread,
    { ...harmless, mayBeSilent: true },
  )
