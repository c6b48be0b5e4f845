const wordsInLine = 10
const lineHeight = 20

/** Where a caption stands at the foot of a picture of this size. A full last line is followed by an empty one. */
export function captionLayout(caption: string, width: number, height: number) {
  const words = caption.split(' ')
  const count = Math.floor(words.length / wordsInLine) + 1
  return {
    band: { x: -5, y: height - lineHeight * count - 5, width: width + 10, height: lineHeight * count + 30 },
    lines: Array.from({ length: count }, (_, line) => ({
      text: words.slice(line * wordsInLine, (line + 1) * wordsInLine).join(' '),
      baseline: height - (count - line) * lineHeight + 15,
    })),
  }
}

export function drawCaption(context: CanvasRenderingContext2D, caption: string) {
  const { width, height } = context.canvas
  const { band, lines } = captionLayout(caption, width, height)
  context.fillStyle = '#00000099'
  context.fillRect(band.x, band.y, band.width, band.height)
  context.fillStyle = 'white'
  context.font = '20px Arial'
  for (const { text, baseline } of lines) context.fillText(text, 10, baseline, width - 20)
}
