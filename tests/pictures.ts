/** A drawing of this size, as a file of the type that its name tells. */
export function picture(
  name: string,
  [width, height] = [40, 30],
  draw?: (pen: CanvasRenderingContext2D) => void,
) {
  const canvas = Object.assign(document.createElement('canvas'), { width, height })
  const pen = canvas.getContext('2d')!
  if (draw) draw(pen)
  else pen.fillRect(0, 0, width, height)
  const type = name.endsWith('png') ? 'image/png' : 'image/jpeg'
  const [, content] = canvas.toDataURL(type).split(',')
  return new File([Uint8Array.from(atob(content!), letter => letter.charCodeAt(0))], name, { type })
}
