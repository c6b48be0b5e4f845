import type { Tweet } from '#features/home/tweets/tweets.server'
import { dayFirst, type Sent } from '#suite/sent'
import { type Answers, kept } from '#suite/suite'

const texts = [
  'Our plant 2 in Pune now weaves with one third solar power. Thank you to everybody on the roof team!',
  'Three of our apprentices won medals at the state skills contest in Nagpur. We are proud of you.',
  'See how a shirt begins: from the bale of cotton to the finished roll of cloth in 90 seconds.',
  'We plant 2,000 trees along the Bhima with the schools of Ranjangaon. Come and dig with us on Sunday.',
  'Best employer in textiles for the second year in a row. This one belongs to all 4,100 of us.',
  'Our new recycled denim saves 3,000 litres of water on every hundred metres.',
]

export const tweetsOf = kept((company): Sent<Tweet>[] =>
  Array.from({ length: 23 }, (_, index) => ({
    TweetId: 9000 - index,
    AuthorName: company.name,
    AuthorHandle: company.name.replace(/\W/g, ''),
    TweetText: texts[index % texts.length]!,
    CreatedDate: dayFirst(company.now() - (index * 2.3 + 0.2) * 86_400_000),
    AuthorImage: null,
    videoLink: index % texts.length === 2 ? 'https://video.example/cotton' : null,
  })),
)

export const core: Answers['core'] = {
  tweets({ company, body }) {
    const start = (Number(body.PageIndex) - 1) * Number(body.PageSize)
    return { Table1: tweetsOf(company).slice(start, start + Number(body.PageSize)) }
  },
}
