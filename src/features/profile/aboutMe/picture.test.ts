/*
 * Follows a new picture from choosing it to its approval, in each place where it is shown: card,
 * section, home page and menu. The helpers put a file or photo into the fake device first and then
 * press the buttons, as the page takes whatever the device holds at that moment. The user's
 * EmployeePhoto tells whether a picture has been applied or only waits.
 */
import { expect, test } from 'vitest'
import { type Locator, page } from 'vitest/browser'
import { user } from '#base/user'
import { fakeDevice } from '#device/fake'
import { navigate } from '#frame/pages'
import { personOf } from '#suite/company'
import { comeBack } from '#tests/comeBack'
import { openApp } from '#tests/openApp'
import { picture } from '#tests/pictures'
import { decideLatest, openSection, region, takeBack } from '#tests/profile'
import { button, told } from '#tests/taps'

/** One that moves is left as it is. */
const moving = (size: number) => {
  // In a PNG, an acTL chunk ahead of IDAT marks an animation. Zeros fill up the rest, so the file
  // has exactly the asked size.
  const start = new TextEncoder().encode('-PNG acTL IDAT')
  return new File([start, new Uint8Array(size - start.length)], 'me.png', { type: 'image/png' })
}

/**
 * A photo from the camera goes out without the preview, so there is no "Send" to press; one from
 * the gallery has to be sent from there.
 */
async function changeFromCard(source = 'Choose from the gallery') {
  fakeDevice.photo = picture('me.jpg')
  await button('Change picture').click()
  await button(source).click()
  if (source !== 'Take a photo') await button('Send').click()
}

/**
 * For a locked picture no preview opens, and waiting for its "Send" would fail the test.
 */
async function upload(name: string, file = picture('me.jpg'), isLocked = false) {
  fakeDevice.file = file
  await button(`Upload ${name}`).click()
  if (!isLocked) await button('Send').click()
}

test('a picture from the card waits, blocks a second one, and is hers once approved', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'myProfile' })
  // Kept for comparison: while the picture waits, the user must still have this one.
  const before = user!.EmployeePhoto
  await changeFromCard()
  await expect.element(page.getByText('Your picture has been sent for approval')).toBeVisible()
  expect(fakeDevice.photoChoice).toMatchObject({ from: 'album', width: 720, height: 1280, quality: 90 })
  // Entries are compared as a list, which fixes the order of the fields too. Numbers arrive as
  // text in a form, hence '31' and '-1'.
  expect(Object.entries(suite.last('uploadEdProfilePicture'))).toEqual([
    ['Role', 'Employee'],
    ['CombinationId', '31'],
    ['ApproverTypeID', '-1'],
    ['TransType', 'SaveProfilePicture'],
    ['UploadedFile', expect.any(File)],
    ['MyTeam  ', 'N'],
    ['EmpCode', 'e1001'],
  ])
  await expect.element(region('Profile card')).toHaveTextContent('New picture pending')
  await button('Change picture').click()
  await told('previously modified profile picture is pending for approval')

  await page.getByRole('link', { name: 'About me' }).click()
  await openSection('Profile picture')
  await expect.element(page.getByText('Pending for approval')).toBeVisible()
  expect(user!.EmployeePhoto).toBe(before)
  await decideLatest(suite)
  await expect.poll(() => user!.EmployeePhoto).toMatch(/me\.jpg$/)
})

test('a picture that was taken back blocks no other', async () => {
  await openApp({ as: 'E1001', route: 'aboutMe' })
  await openSection('Profile picture')
  await upload('Profile picture')
  await takeBack()
  await expect.element(button('Upload Profile picture')).toBeEnabled()
  await expect.element(region('Profile card')).not.toHaveTextContent('pending')
})

test('the home page shows an approved picture to whoever comes back to it', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'home' })
  // A function, not a value: the poll has to look up the image anew each time, as the page may
  // draw it again.
  const shown = () => page.getByRole('link', { name: 'My profile' }).query()?.querySelector('img')?.src
  await expect.poll(shown).toBeTruthy()
  const photo = document.createElement('canvas').toDataURL()
  personOf(suite.company('DEMO'), 'E1001').photo = photo
  await comeBack(suite)
  await expect.poll(shown).toBe(photo)
})

test('a new picture takes the place of one that did not load, on the card, at home and in the menu', async () => {
  const { suite } = await openApp({
    as: 'H1001',
    route: 'myProfile',
    prepare: suite => {
      // An address that can't be loaded as an image makes the card fall back to the initials "DM",
      // the state from which the new picture has to recover.
      personOf(suite.company('DEMO'), 'H1001').photo = 'data:image/png,broken'
    },
  })
  const shownIn = (place: Locator) => () => place.query()?.querySelector('.avatar img')?.getAttribute('src')
  await expect.element(region('Profile card')).toHaveTextContent('DM')
  // An image element can't reach the company of a test, so the picture stands in its address.
  const empphoto = document.createElement('canvas').toDataURL()
  suite.alter('uploadEdProfilePicture', () => ({ empphoto }))
  await changeFromCard()
  await expect.poll(shownIn(region('Profile card'))).toBe(empphoto)

  // The company's record gets the same picture, so a later read of the employee can't bring the
  // broken one back.
  personOf(suite.company('DEMO'), 'H1001').photo = empphoto
  navigate('home')
  // Waits until the profile page has gone. Otherwise the avatar of its card could be taken for the
  // one of the home page.
  await expect.element(region('Profile card')).not.toBeInTheDocument()
  await expect.poll(shownIn(page.getByRole('main'))).toBe(empphoto)
  await page.getByRole('button', { name: 'Menu' }).first().click()
  await expect.poll(shownIn(page.getByRole('dialog', { name: 'Menu' }))).toBe(empphoto)
})

test('the section refuses more than 1 MB, tells of a failure, and applies at once without an approver', async () => {
  const { suite } = await openApp({ as: 'H1001', route: 'aboutMe' })
  await openSection('Profile picture')
  // The limit is tested to the byte: 1,053,819 is refused here, and 1,053,818 passes further down.
  // A moving picture is used because it is sent as it is, so its size stays the same.
  await upload('Profile picture', moving(1_053_819))
  await told('File size should be less than 1MB.')
  suite.trouble('uploadEdProfilePicture', { status: 500 })
  await upload('Profile picture')
  await told('Error in upload image, please try again.')
  await upload('Profile picture', moving(1_053_818))
  await expect.element(page.getByText('Image uploaded successfully')).toBeVisible()
  expect(user!.EmployeePhoto).toMatch(/me\.png$/)
})

test('a locked picture is refused on every way in', async () => {
  await openApp({ as: 'E1004', route: 'aboutMe' })
  await button('Change picture').click()
  await told('Profile picture is not editable')
  await openSection('Profile picture')
  await upload('Profile picture', undefined, true)
  await told('Profile picture is not editable')
})

test('a picture that lies on its side is sent upright', async () => {
  const { suite } = await openApp({ as: 'E1001', route: 'aboutMe' })
  await openSection('Profile picture')
  // The picture is 40 wide and 30 high, with its left half white. One turn to the right makes it
  // 30 by 40 and brings the white half to the top.
  fakeDevice.file = picture('me.jpg', [40, 30], pen => {
    pen.fillStyle = 'white'
    pen.fillRect(0, 0, 20, 30)
  })
  await button('Upload Profile picture').click()
  await button('Turn').click()
  await button('Send').click()
  await expect.poll(() => suite.asked('uploadEdProfilePicture')).toHaveLength(1)
  const sent = await createImageBitmap(suite.last('uploadEdProfilePicture').UploadedFile)
  const pen = new OffscreenCanvas(30, 40).getContext('2d')!
  pen.drawImage(sent, 0, 0)
  // What was on the left is on top now.
  const shades = [5, 35].map(down => pen.getImageData(15, down, 1, 1).data[0]! > 128)
  expect(shades).toEqual([true, false])
})

test('the profile photo waits under its approver type, the bank joining photo applies at once', async () => {
  const { suite } = await openApp({ as: 'E1001', company: 'AMBRA', route: 'aboutMe' })
  const before = user!.EmployeePhoto
  await openSection('Profile picture')
  await upload('Profile photo')
  await expect.poll(() => page.getByText('Pending for approval').elements()).toHaveLength(2)
  // This is the type of the section's approver, where the picture in the first test sent -1.
  expect(suite.last('uploadEdProfilePicture').ApproverTypeID).toBe('1315')
  await upload('Bank joining photo')
  // The button goes away once this photo is in, and the user's own picture stays as it was: the
  // two are separate.
  await expect.element(button('Upload Bank joining photo')).not.toBeInTheDocument()
  expect(suite.last('uploadEdProfilePicture').TransType).toBe('SaveBankJoiningPhoto')
  expect(user!.EmployeePhoto).toBe(before)
})

test('the second generation sends the picture to the core web service', async () => {
  const { suite } = await openApp({ as: 'E1001', company: 'NEXT', route: 'aboutMe' })
  // Only the first attempt fails. The second goes through the camera, which is asked for 1024 by
  // 1024.
  suite.trouble('uploadProfileImage', { status: 500 })
  await changeFromCard()
  await told('Unable to update your profile picture')
  await changeFromCard('Take a photo')
  await told('Your profile picture uploaded and send for approval successfully')
  expect(fakeDevice.photoChoice).toMatchObject({ from: 'camera', width: 1024, height: 1024 })
})
