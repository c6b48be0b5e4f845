import { microService } from '../server/servers'

export interface Place {
  latitude: number
  longitude: number
  address: string
}

/** The readable address of a point; empty where none is known. */
export async function addressOf({ latitude, longitude }: Pick<Place, 'latitude' | 'longitude'>) {
  const { data } = await microService.get<{ address: string }>(
    'getAddressForLatLong',
    { latitude, longitude },
    { quiet: true },
  )
  return data.address
}

/** Places whose name or address holds the text. */
export async function searchPlaces(text: string): Promise<Place[]> {
  return (await microService.get<Place[]>('searchPlaces', { text }, { quiet: true })).data
}
