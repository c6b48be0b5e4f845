/*
 * Puts `Attachments` into a bare host inside the app's main area and plays the user: files and
 * photos come from `fakeDevice`, and the clicks go to the buttons on the page. What `upload` gave
 * back is then read from `files.data`. The tests differ in the options they pass, such as a limit,
 * a question before removal, or replacing.
 */
import { expect, onTestFinished, test } from 'vitest'
import { page } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import { View } from '#frame/view'
import { uploadImgPdfFile } from '#server/storedFiles'
import { openApp } from '#tests/openApp'
import { button } from '#tests/taps'
import { Attachments, askToRemove } from './attachments'

class Host extends View {
  /**
   * Optional because the attachments are made with the host, which therefore exists before them.
   */
  files?: Pick<Attachments<unknown>, 'show'>
  override render() {
    return this.files?.show()
  }
}
customElements.define('attachments-host', Host)

async function show<T>(make: (host: Host) => Attachments<T>) {
  // The app comes first, since the host is placed in its `main`.
  await openApp({ as: 'E1001', route: 'holiday_list' })
  const host = new Host()
  const files = make(host)
  host.files = files
  document.querySelector('main')!.prepend(host)
  onTestFinished(() => host.remove())
  return files
}

/**
 * The button's words depend on whether a choice would replace something, so both are matched.
 */
const attach = button(/^(Attach a|Replace the) file/)

function choose(...names: string[]) {
  // Set before the click that asks for it. Each file holds its own name as content, which lets a
  // test tell later which one it was; without names the choice is empty.
  fakeDevice.file = names.map(name => new File([name], name))
  return attach.click()
}

async function refused(text: RegExp) {
  await expect.element(page.getByText(text)).toBeVisible()
  await button('Ok').click()
}

test('takes several files at once up to the limit, and shows them by their own names and the stored ones', async () => {
  // Both files go up under the same name, so only the stored names, "1_bill.pdf" and "2_bill.pdf",
  // and the users' own names tell them apart.
  const upload = async (file: File) => (await uploadImgPdfFile(file, { folder: 'x', name: 'bill.pdf' })).name
  const files = await show(host => new Attachments(host, upload, { limit: 2, nameOf: name => name }))
  await choose('a.pdf', 'b.pdf', 'c.pdf')
  await refused(/The most files that can be attached: 2/)
  // One file of a kind that is not accepted turns down the whole choice: "a.pdf" is not kept
  // either.
  await choose('a.pdf', 'b.exe')
  await refused(/not accepted/)
  expect(files.data).toEqual([])

  await choose('a.pdf', 'b.pdf')
  await expect.element(button('View b.pdf')).toHaveTextContent(/b\.pdf\s*2_bill\.pdf/)
  await button('View b.pdf').click()
  expect(files.data).toEqual(['1_bill.pdf', '2_bill.pdf'])
  await expect.element(attach).not.toBeInTheDocument()
  // The content is the name given in `choose`, so this shows that the second file was opened and
  // not the first.
  await expect.poll(() => fakeDevice.saved[0]?.file.text()).toBe('b.pdf')
})

test('a stored file is opened its own way, and removed only when the user agrees', async () => {
  const files = await show(
    host => new Attachments(host, async ({ name }) => name, { mayRemove: askToRemove }),
  )
  let opened = 0
  files.set([{ name: 'proof.pdf', data: 'proof.pdf', open: () => opened++ }])
  await button('View proof.pdf').click()
  expect(opened).toBe(1)
  await button('Remove proof.pdf').click()
  await button('Cancel').click()
  expect(files.data).toEqual(['proof.pdf'])
  await button('Remove proof.pdf').click()
  await button('Remove').click()
  // The button that was pressed is gone with its file, so the focus moves to the one for
  // attaching.
  await expect.element(attach).toHaveFocus()
  expect(files.data).toEqual([])
})

test('a new choice replaces the files, also a refused one, but not one whose upload fails', async () => {
  const photo = { width: 680, height: 840, quality: 40 }
  const upload = async (file: File) => {
    // Stands for an upload that was given up; what was attached before has to outlast it.
    if (file.name === 'lost.pdf') throw new DOMException('Given up', 'AbortError')
    return file
  }
  const files = await show(host => new Attachments(host, upload, { replaces: true, hasAlbum: true, photo }))
  await choose('a.pdf')
  await expect.element(button(/^Replace the file/)).toBeVisible()
  fakeDevice.photo = new File(['me'], 'photo.jpg')
  await button('Choose from the album').click()
  await expect.poll(() => files.data.map(({ name }) => name)).toEqual(['photo.jpg'])
  expect(fakeDevice.photoChoice).toEqual({ ...photo, from: 'album' })
  // An empty choice changes nothing, so the photo is still there to be compared with after the
  // failed upload.
  await choose()
  const [chosen] = files.data
  await choose('lost.pdf')
  expect(files.data).toEqual([chosen])
  // Unlike the failed upload, a file that is not accepted leaves the list empty.
  await choose('a.xlsx')
  await refused(/not accepted/)
  expect(files.data).toEqual([])
})
