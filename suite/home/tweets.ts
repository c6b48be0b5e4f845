/*
 * Makes up a company's tweets from a fixed list of texts and hands them out by page. tweetsOf
 * gives each text an id, a date counted back from now and sometimes a video, and the handler below
 * only cuts out the page asked for.
 */
import { film } from '#suite/growth/learning/catalogue'
import { dayFirst } from '#suite/sent'
import { type Answers, kept } from '#suite/suite'

/**
 * The order is the order in time, newest first. A text put in at the top moves the others to lower
 * ids and earlier dates, and it shifts which of them carry a video.
 */
const texts = [
  'Our plant 2 in Pune now weaves with one third solar power. Thank you to everybody on the roof team!',
  'Three of our apprentices won medals at the state skills contest in Nagpur. We are proud of you.',
  'See how a shirt begins: from the bale of cotton to the finished roll of cloth in 90 seconds.',
  'We plant 2,000 trees along the Bhima with the schools of Ranjangaon. Come and dig with us on Sunday.',
  'Best employer in textiles for the second year in a row. This one belongs to all 4,100 of us.',
  'Our new recycled denim saves 3,000 litres of water on every hundred metres.',
  'The night school of plant 2 has its first fifteen graduates. Congratulations!',
  'A hall full of looms, and you can talk in it: the new ones are half as loud.',
  'Watch how indigo gets into a thread, and why some of it has to come out again.',
  'Our cricket team is in the final of the industrial league. Sunday at four, Nehru Stadium.',
  'We are looking for dyeing engineers in Pune. Tell a friend who loves colours.',
  'Five hundred days without an accident. Thank you for looking after each other.',
  'Cotton from 1,200 farmers of Vidarbha now comes to us without a middleman.',
  'Visit us at the textile fair in Surat: hall 3, the stand with the blue loom.',
  'What does a weaver hear when a thread breaks? Three of them tell.',
  'Plant 1 turns forty. The first loom still runs, and so does its first fitter.',
  'Old uniforms become school bags: 800 of them went to Ranjangaon this month.',
  'Our buses run on gas now. The seats are new, too.',
  'The monsoon has filled our tanks: enough rain for two months of dyeing.',
  'Thank you, Pune, for 3,000 visitors on our open day.',
  'A day in the dye house, from the first sample to the last rinse.',
  'Half of this year’s trainees are women. Welcome, all 64 of you!',
  'Our school-uniform cloth has passed a thousand washes. We stopped counting then.',
]
/** What only a mill would write: the other companies make no cloth. */
const ofMill = /loom|weav|cloth|cotton|textile|denim|indigo|dye/

/**
 * Ids and dates go by the position among the company's own texts, so they have no gaps: the first
 * is 9000 and 0.2 days old, the second 8999 and 2.5 days old. The video goes by the position in
 * the full list, where 2, 8, 14 and 20 leave a remainder of 2. These four texts all speak of the
 * mill's work, so the companies with the shorter list show no video.
 */
export const tweetsOf = kept(company => {
  const own = company.code === 'DEMO' ? texts : texts.filter(text => !ofMill.test(text))
  return own.map((text, index) => ({
    TweetId: 9000 - index,
    AuthorName: company.name,
    AuthorHandle: company.name.replace(/\W/g, ''),
    TweetText: text,
    CreatedDate: dayFirst(company.now() - (index * 2.3 + 0.2) * 86_400_000),
    AuthorImage: null,
    ImageUrl: null,
    videoLink: texts.indexOf(text) % 6 === 2 ? film.address : null,
  }))
})

export const core: Answers['core'] = {
  tweets({ company, body }) {
    // Pages count from 1, so page 3 of 10 covers positions 20 to 29. A page beyond the end is an
    // empty list.
    const start = (Number(body.PageIndex) - 1) * Number(body.PageSize)
    return { Table1: tweetsOf(company).slice(start, start + Number(body.PageSize)) }
  },
}
