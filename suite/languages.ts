import type { LanguageFile } from '#session/language'
import hindi from './languages/hindi.json'
import type { Answers } from './suite'

/** Texts by language, under the ids that the deployment gives them. */
const texts: Record<string, Record<string, string>> = { 2: hindi }

export const microService: Answers['microService'] = {
  checkLanguageUpdateAvailableOrNot({ query }): LanguageFile[] {
    const appLanguageId = query.AppLanguageId!
    return texts[appLanguageId]
      ? [
          {
            languageFileURL: `/suite/files/language/${appLanguageId}`,
            appLanguageId,
            updatedDate: '2026-11-30T10:00:00Z',
          },
        ]
      : []
  },
  updateMyLanguagePreference: () => null,
}

export const files: Answers['files'] = {
  'language/*': ({ key }) => JSON.stringify(texts[key.split('/').at(-1)!]),
}
