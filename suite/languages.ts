import type { LanguageFile } from '#session/language'
import hindi from './languages/hindi.json'
import type { Answers } from './suite'

/** Texts by language, under the ids that the deployment gives them. */
const texts: Record<string, Record<string, string>> = { 2: hindi }

/** Phones fetch the texts anew where this has changed: they may, with each start. */
const updatedDate = new Date().toISOString()

export const microService: Answers['microService'] = {
  checkLanguageUpdateAvailableOrNot({ query }): LanguageFile[] {
    const appLanguageId = query.AppLanguageId!
    return texts[appLanguageId]
      ? [
          {
            languageFileURL: `/suite/files/language/${appLanguageId}`,
            appLanguageId,
            updatedDate,
          },
        ]
      : []
  },
  updateMyLanguagePreference: () => null,
}

export const files: Answers['files'] = {
  'language/*': ({ key }) => JSON.stringify(texts[key.split('/').at(-1)!]),
}
