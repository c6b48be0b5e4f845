/*
 * Draws one task as a card of a list. The caller holds the state: sliderAt decides whether the
 * card shows its marks or the completion slider, and the callbacks report clicks and moves, so a
 * new position appears only when the caller renders the row again with it.
 */
import { dotted } from '#base/lines'
import { html, nothing, type TemplateResult, t } from '#frame/view'
import type { Id } from '#server/read'
import { dayName } from '#ui/dayName'
import { icon } from '#ui/icon'
import { completionSlider } from './completionSlider'
import { questionOnTask, titleOfQuestion } from './openTask'
import type { Task } from './tasks.server'

interface Row {
  /** Where the slider stands while it is open. */
  sliderAt?: number
  /**
   * Called for opening and closing alike: the same button reads 40% while the slider is closed and
   * Save while it is open.
   */
  onToggle: () => void
  onMove: (value: number) => void
  onOpen: () => void
}

const mark = (picture: TemplateResult, text: string) =>
  html`<small class="d-inline-flex align-items-center gap-1">${picture}${text}</small>`

const marks = (task: Task) => html`
  <div class="d-flex flex-wrap align-items-center gap-3">
    ${task.TaskFrequency ? mark(icon('alarm'), t(task.TaskFrequency)) : nothing}
    ${task.IsLinkedToGoal ? mark(icon('bullseye'), t('Goal')) : nothing}
    ${task.IsAttachment ? mark(icon('paperclip'), t('Files')) : nothing}
    ${task.NumberOfComments ? mark(icon('chat'), `${task.NumberOfComments} ${t(task.NumberOfComments > 1 ? 'comments' : 'comment')}`) : nothing}
  </div>`

/**
 * The task's name goes into the label, so that the links of different cards can be told apart when
 * read aloud.
 */
const support = (taskId: Id, taskName: string) => html`
  <div class="d-flex gap-4">
    ${[true, false].map(
      isSupport => html`<a
        class="btn btn-link btn-sm px-0"
        href=${questionOnTask({ taskId, isSupport })}
        aria-label="${titleOfQuestion(isSupport)}: ${taskName}"
        >${titleOfQuestion(isSupport)}</a
      >`,
    )}
  </div>`

export function taskRow(task: Task, { sliderAt, onToggle, onMove, onOpen }: Row) {
  const name = task.TaskName || t('Task')
  // Compared with undefined, as 0 is a valid position and would count as closed in a plain truth
  // test.
  const isOpen = sliderAt !== undefined
  const word = isOpen ? t('Save') : `${task.PercentageCompletion}%`
  // Without a due date the second entry is a falsy value and not a text.
  const detail = [task.AssigneeName, task.DueDate && `${t('Due')} ${dayName(task.DueDate)}`]
  return html`
    <article class="card" aria-label=${name}>
      <div class="d-flex align-items-center pe-3">
        <button class="item flex-fill border-0 bg-transparent text-start text-break" ?disabled=${isOpen} @click=${onOpen}>
          <span><b>${name}</b><small>${dotted(...detail)}</small>${
            task.CreatedDate
              ? html`<small>${`${t('Created')} ${dayName(task.CreatedDate)}`}</small>`
              : nothing
          }</span>
        </button>
        <button
          class="btn btn-sm flex-shrink-0 ${isOpen ? 'btn-primary' : 'btn-light'}"
          aria-expanded=${isOpen}
          aria-label="${word}: ${name}"
          @click=${onToggle}
        >
          ${word}
        </button>
      </div>
      <div class="px-3">${isOpen ? completionSlider(sliderAt, onMove, task.PercentageCompletion) : marks(task)} ${support(task.TaskId, name)}</div>
    </article>`
}
