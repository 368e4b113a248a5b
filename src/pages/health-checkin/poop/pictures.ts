/** A picture on a grid of 32, drawn in paths: a tinted part with an outline, thin lines over it, and faint ones. */
export interface Picture {
  /**
   * Several outlines can be joined into one string, because each starts with its own absolute `M`.
   */
  tinted?: string
  lines?: string
  faint?: string
}

/**
 * Two half arcs, from the left end to the right one and back, since SVG leaves out an arc that
 * ends where it began. `oval(16, 16, 12)` starts at 4,16, goes 24 to the right and returns.
 * Without `high` it is a circle.
 */
const oval = (x: number, y: number, wide: number, high = wide) =>
  `M${x - wide} ${y}a${wide} ${high} 0 1 0 ${2 * wide} 0a${wide} ${high} 0 1 0 ${-2 * wide} 0z`

/** From hard balls to water. */
export const shapePictures: readonly Picture[] = [
  { tinted: oval(9, 10, 3.6) + oval(19, 8, 3.6) + oval(25, 16, 3.6) + oval(14, 18, 3.6) + oval(22, 25, 3.6) },
  {
    tinted:
      'M6.6 21.2a4.8 4.8 0 0 1-.2-9.4 4.6 4.6 0 0 1 6.6-2 4.6 4.6 0 0 1 6 0 4.6 4.6 0 0 1 6.6 2 4.8 4.8 0 0 1-.2 9.4 4.6 4.6 0 0 1-6.4 1.6 4.6 4.6 0 0 1-6 0 4.6 4.6 0 0 1-6.4-1.6z',
    lines: 'M11.5 14.5c1 .8 1 2 .3 3M18.5 15.5c1 .8 1 2 .3 3',
  },
  {
    tinted: 'M9 10.5h14a5.5 5.5 0 0 1 0 11H9a5.5 5.5 0 0 1 0-11z',
    lines: 'M11 10.5l1.6 3.2-1.6 2.3M16.5 21.5l-1.6-3.2 1.6-2.3M21.5 10.5l1.6 3.2-1.6 2.3',
  },
  {
    tinted:
      'M3.9 11.6a3.8 3.8 0 0 1 7.4-1.2c1 3 3.4 4.6 6.9 4.6 2 0 3.7-.5 5.1-1.5a3.8 3.8 0 0 1 4.4 6.2c-2.7 1.9-6 2.9-9.5 2.9-7.2 0-12.6-4.2-14.3-11z',
  },
  { tinted: oval(10, 11, 5.6, 4.6) + oval(23, 13.5, 4.6, 4) + oval(14.5, 23, 6.4, 4.4) },
  {
    tinted:
      'M6.5 26c-3.6-.4-3.8-5-.3-5.6-1.6-3.2 1.4-5.8 4.2-4.4-.4-4 4.4-5.8 6.6-2.8 2.6-2.4 6.6-.4 5.8 3 3.2-.8 5.2 2.2 3.4 4.6 3.2.6 2.9 4.9-.3 5.2z',
    lines: 'M12 20.5v.01M17.5 18v.01M20.5 22.5v.01M15.5 23v.01',
  },
  {
    tinted: 'M16 4c3.2 4 4.8 6.4 4.8 8.6a4.8 4.8 0 0 1-9.6 0C11.2 10.4 12.8 8 16 4z',
    lines: 'M4 22c2-1.8 4-1.8 6 0s4 1.8 6 0 4-1.8 6 0 4 1.8 6 0',
    faint: 'M8 27.5c2-1.6 3.3-1.6 5.3 0s3.4 1.6 5.4 0 3.3-1.6 5.3 0',
  },
]

/** A heap with the given number of layers. */
function heap(layers: number): Picture {
  // `Array.from` passes undefined as the value here, so the layer depends on its index alone,
  // counted from the top.
  const layer = (_: unknown, index: number) => {
    // Straight part of the layer: 3 at the top, then 8, 13, 18 and 23.
    const wide = 3 + 5 * index
    // The lowest layer starts at 23 and is 5 high, so heaps of any size stand on 28. With five
    // layers the top one starts at 3; a sixth would start at -2, outside the grid.
    const top = 28 - 5 * (layers - index)
    // The round ends add 2.5 on either side, so the widest layer reaches from 2 to 30.
    return `M${16 - wide / 2} ${top}h${wide}a2.5 2.5 0 0 1 0 5h${-wide}a2.5 2.5 0 0 1 0-5z`
  }
  return { tinted: Array.from({ length: layers }, layer).join('') }
}

/** From very little to very much. */
export const amountPictures = [1, 2, 3, 4, 5].map(heap)

/**
 * Two strokes, the outline and the nostril, which stay the same while the smell lines increase.
 */
const nose = 'M13 4.5c0 5.5-8 10.5-8 15.5 0 3 2.8 4.3 5.2 3 1.3 2.8 6 2.6 6.6-1.2M10.2 23c-.8-.6-1.1-1.5-.9-2.5'

/** A nose with more and more smell lines. */
export const smellPictures: readonly Picture[] = [
  { lines: nose },
  { lines: nose, faint: 'M22 11c-2 2 2 4 0 6s2 4 0 6' },
  { lines: nose, faint: 'M19.5 8c-2 2 2 4 0 6M24 6c-2 2.7 2 5.3 0 8s2 5.3 0 8M28.5 9c-2 2 2 4 0 6s2 4 0 6' },
]

const face = oval(16, 16, 12)

/**
 * The position gives the answer's number, so the order has to match the labels in `poopFeelings`:
 * smiling, straight, then strained.
 */
export const feelingPictures: readonly Picture[] = [
  { tinted: face, lines: 'M11.5 12.5v1M20.5 12.5v1M11 18.5c2.5 4 7.5 4 10 0' },
  { tinted: face, lines: 'M11.5 12.5v1M20.5 12.5v1M11.5 20.5h9' },
  { tinted: face, lines: 'M10 11l3 2-3 2M22 11l-3 2 3 2M11 21.5c2.5-3.5 7.5-3.5 10 0' },
]
