/**
 * Expands a compact table into the categories of foods that the food pages list and compute with.
 * Each row becomes a Food: the position of its category in the table becomes its category index,
 * and the same 90 kilocalories are filled in for one portion, so a row needs only its weight. With
 * 75 grams to a portion, 米饭 has 90 / 75 * 100 = 120 kilocalories per 100 grams.
 */
export interface Food {
  id: number
  name: string
  emoji: string
  /** Grams of one exchange portion. */
  weight: number
  /** Kilocalories of one exchange portion. */
  calorie: number
  /** As the list shows it. */
  per100gCalorie: number
  /** The index of its category in the table. */
  category: number
}

/**
 * The values go by position. The two numbers at the end are grams of a portion and kilocalories
 * per 100 grams, and the types don't tell them apart when they are swapped.
 */
type Row = [id: number, name: string, emoji: string, weight: number, per100gCalorie: number]

/**
 * The last number of a row is written by hand, not computed, and may differ from the rounded
 * value: 冬瓜 has 37 here, while 90 / 240 * 100 is 37.5. Moving a category changes the index in its
 * foods.
 */
const table: [category: string, foods: Row[]][] = [
  [
    '谷薯类',
    [
      [1, '米饭', '🍚', 75, 120],
      [2, '馒头', '🥟', 35, 257],
      [3, '粥类', '🥣', 111, 81],
      [4, '包子', '🥟', 40, 225],
      [5, '面包', '🍞', 35, 257],
      [6, '油条', '🥖', 50, 180],
      [7, '土豆', '🥔', 100, 90],
      [8, '红薯', '🍠', 100, 90],
    ],
  ],
  [
    '肉蛋类',
    [
      [10, '猪肉', '🥩', 23, 391],
      [11, '里脊', '🥩', 60, 150],
      [12, '鸡腿', '🍗', 50, 180],
      [13, '鸡蛋', '🥚', 60, 150],
      [14, '虾', '🦐', 115, 78],
      [15, '带鱼', '🐟', 75, 120],
    ],
  ],
  [
    '水果类',
    [
      [20, '葡萄', '🍇', 150, 60],
      [21, '西瓜', '🍉', 175, 51],
      [22, '香蕉', '🍌', 75, 120],
      [23, '苹果', '🍎', 175, 51],
      [24, '猕猴桃', '🥝', 150, 60],
      [25, '草莓', '🍓', 150, 60],
    ],
  ],
  [
    '蔬菜类',
    [
      [30, '冬瓜', '🥒', 240, 37],
      [31, '菠菜', '🥬', 100, 90],
      [32, '番茄', '🍅', 200, 45],
      [33, '西兰花', '🥦', 100, 90],
      [34, '胡萝卜', '🥕', 100, 90],
      [35, '南瓜', '🎃', 160, 56],
    ],
  ],
  [
    '其它类',
    [
      [40, '巧克力', '🍫', 15, 600],
      [41, '可乐', '🥤', 209, 43],
      [42, '啤酒', '🍺', 281, 32],
      [43, '豆油', '🫒', 10, 900],
    ],
  ],
  [
    '大豆/乳制品',
    [
      [50, '豆浆', '🥛', 330, 27],
      [51, '豆腐', '🧈', 110, 82],
      [52, '全脂牛奶', '🥛', 150, 60],
      [53, '酸牛奶', '🥛', 100, 90],
    ],
  ],
  [
    '坚果类',
    [
      [60, '花生仁', '🥜', 15, 600],
      [61, '葡萄干', '🍇', 26, 346],
      [62, '葵花子', '🌻', 28, 321],
      [63, '板栗', '🌰', 25, 360],
    ],
  ],
]

/** Foods by category. One portion of any of them can be exchanged for one of another: each has 90 kilocalories. */
export const foodExchangeTable: readonly { name: string; foods: readonly Food[] }[] = table.map(
  ([categoryName, rows], category) => ({
    name: categoryName,
    foods: rows.map(([id, name, emoji, weight, per100gCalorie]) => ({
      id,
      name,
      emoji,
      weight,
      calorie: 90,
      per100gCalorie,
      category,
    })),
  }),
)
