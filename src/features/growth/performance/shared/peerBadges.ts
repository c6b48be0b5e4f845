/** By `BadgeID`; any other value is no badge. */
export const badges = [
  { id: 1, name: 'Bronze', score: 25 },
  { id: 2, name: 'Silver', score: 50 },
  { id: 3, name: 'Gold', score: 75 },
  { id: 4, name: 'Platinum', score: 100 },
] as const

export const badgeOf = (id: number | undefined) => badges.find(badge => badge.id === id)
