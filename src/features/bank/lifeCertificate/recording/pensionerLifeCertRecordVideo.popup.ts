/*
 * Loads the questions, records the user answering them on camera, and plays the video back for a
 * retake or for submission. `init` fills `questions`, and Start runs the capture, in which a
 * `RecordedInterview` sets the pace. Its changes redraw both the popup and the caption that is
 * drawn into the video. `stage` picks body and foot from the questions, the interview and the
 * capture, so those three hold all of the popup's progress.
 */
import { textMessages } from '#base/texts'
import { startRecording } from '#device/recorder'
import { fetchFailed } from '#features/bank/pensioner/pensionerService'
import { leadTo } from '#frame/focus'
import { alert, tellError } from '#frame/popups'
import { html, state, t, View } from '#frame/view'
import { sheet } from '#ui/sheet'
import { emptyState, loadingRows } from '#ui/states'
import { Capture } from '../capture'
import { type CertificateQuestion, getQuestions, saveVideoLifeCertificate } from '../lifeCertificate.server'
import { certificateVideo, livePicture, retakeOrSubmit } from '../pictures'
import { drawCaption } from './caption'
import { RecordedInterview } from './interview'

const { success } = textMessages.messageTitle

/** Records the pensioner's answers, and hands the video in; gives true once that is done. */
export default class RecordVideo extends View<{ beneficiary: string }, true> {
  @state() private questions?: CertificateQuestion[]
  @state() private interview?: RecordedInterview
  private capture = new Capture(this, 'video')

  /**
   * Undefined `questions` means still loading, and an empty list means that none came. A failed
   * request passes on its error, but the `finally` first sets the empty list, or the loading rows
   * would stay for good.
   */
  override async init() {
    try {
      const { questions, message } = await getQuestions()
      this.questions = questions
      // An empty list is told with the server's message or a general one, unless the view's signal
      // has ended meanwhile.
      if (questions.length || this.signal.aborted) return
      await tellError(message || fetchFailed)
    } finally {
      this.questions ??= []
    }
  }

  private startVideoRecording(questions: CertificateQuestion[]) {
    return this.capture.run(async (camera, signal) => {
      // The interview starts its timers as it is made, so it is made in here, where the camera is
      // at hand.
      const interview = new RecordedInterview(questions, () => this.requestUpdate(), signal)
      // A function, not a text: a drawing after `next` then carries the new number and question.
      const caption = () => `${interview.number}. ${interview.question}`
      const finish = startRecording(camera, context => drawCaption(context, caption()), signal)
      this.interview = interview
      leadTo(this, 'h2')
      // This also settles when `signal` aborts, so `finish` is reached either way. The end of the
      // interview does not call its change callback, so the update below is what disables the
      // button.
      await interview.ended
      // A slow phone takes a moment for the video.
      this.requestUpdate()
      return finish()
    })
  }

  private submit = async () => {
    // The result is there because the submit button appears with a finished video. If saving
    // fails, the popup stays open and keeps the video.
    const number = await saveVideoLifeCertificate(this.options.beneficiary, this.capture.result!.file)
    this.close(true)
    await alert({ title: t(success), message: `${t('Your video was submitted with request no.')} ${number}` })
  }

  override render() {
    return sheet(this, { title: t('Video life certificate'), ...this.stage() })
  }

  /**
   * The order counts: a result comes before the camera. `interview` is not cleared after a
   * recording, so it can't tell by itself that one is running.
   */
  private stage() {
    const { questions, interview } = this
    const { camera, result } = this.capture
    if (!questions) return { body: loadingRows(2) }
    if (!questions.length)
      return {
        body: emptyState({ title: t('The questions did not load'), text: t('Please try again later.') }),
      }
    if (result) return this.recorded(result.address)
    return camera && interview ? this.recording(camera, interview) : this.ready(questions)
  }

  private ready(questions: CertificateQuestion[]) {
    return {
      body: html`
        <p>${t('Hold the phone in front of your face. When you tap Start, the recording begins with the first question.')}</p>
        <p class="box"><i class="bi bi-chat-left-text"></i>${t('Questions to answer aloud')}: ${questions.length}</p>`,
      foot: html`<button
        class="btn btn-primary w-100"
        ?disabled=${this.capture.isRunning}
        @click=${() => this.startVideoRecording(questions)}
      >
        <i class="bi bi-camera-video"></i>${t('Start')}
      </button>`,
    }
  }

  /**
   * The getters are read once for each drawing. `next` can be passed on without its object because
   * it is an arrow function in a field.
   */
  private recording(
    camera: HTMLVideoElement,
    { number, question, count, isLast, isOver, next }: RecordedInterview,
  ) {
    return {
      body: livePicture(
        camera,
        html`<p class="mb-1 text-danger-emphasis"><i class="bi bi-record-fill"></i> ${t('Question')}: ${number}</p>
          <h2>${question}</h2>`,
        count,
      ),
      foot: html`<button class="btn w-100 ${isLast ? 'btn-primary' : 'btn-light'}" ?disabled=${isOver} @click=${next}>
        ${isLast ? t('Finish') : t('Next question')}
      </button>`,
    }
  }

  private recorded(address: string) {
    return {
      body: html`
        <p>${t('Watch your video. Submit it if you can be seen and heard clearly.')}</p>
        ${certificateVideo(address)}`,
      foot: retakeOrSubmit(this.capture.discard, this.submit),
    }
  }
}
