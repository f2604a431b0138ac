/*
 * Fills the screen with coins and reports to the page as a finger collects them. The player is
 * added at once, the coins when their picture is loaded, and only then is the finger followed.
 * Each point that the finger passes is turned into a cell number of the grid, which finds the coin
 * there. The game ends once, by the last coin, by a stop of the engine or by coins that can't be
 * shown, and nothing is collected after that.
 */
import { Actor, type Engine, ImageSource, type PointerEvent, Scene, type Vector, vec } from 'excalibur'
import type { VantrelEmitter } from '#native'
import { TestResultCode } from '#shared'
import { setupBackground } from '../../../widgets/game-scene.ts'
import { log, logError } from '../../../widgets/index.ts'
import { type CoinGrid, layCoins } from './coin-grid.ts'

export interface GameSettings {
  backgroundImage: string
  playerImage: string
  itemToCollect: { img: string; size: { width: number; height: number } }
  itemsPadding: number
  itemXPadding: number
  itemYPadding: number
}

/** What the game and the page around it tell each other. */
export interface GameEvents {
  itemCollected: { totalCollected: number }
  startTimer: null
  end: { result: TestResultCode; data: { total: number; totalCollected: number } }
}

const playerSize = 72

/** A player follows the finger and collects the coins that it passes. */
export class MainScene extends Scene {
  /**
   * The coins still to be collected, by cell number. Taking one out is what keeps it from counting
   * twice.
   */
  private readonly coins = new Map<number, Actor>()
  private totalItems = 0
  private itemsCount = 0
  private isOver = false

  constructor(
    private readonly settings: GameSettings,
    /** To the page around the game. */
    private readonly line: VantrelEmitter<unknown, GameEvents>,
  ) {
    super()
  }

  get total(): number {
    return this.totalItems
  }

  get counter(): number {
    return this.itemsCount
  }

  override onInitialize(game: Engine): void {
    const { backgroundImage, playerImage } = this.settings
    setupBackground(this, game, backgroundImage)
    // Whoever stops the game wants to know how it stands.
    game.on('stop', () => this.end(this.counter === this.total ? TestResultCode.Pass : TestResultCode.Fail))
    const player = new Actor({
      name: 'player',
      pos: vec(game.halfDrawWidth, game.halfDrawHeight),
      width: playerSize,
      height: playerSize,
      z: 2,
    })
    this.add(player)
    // Without its picture the player is invisible but the coins can still be collected, so this is
    // only logged, while missing coins end the game.
    draw(player, playerImage, playerSize).catch(error => logError('The player has no picture', error))
    this.addCoins(game, player).catch(error => {
      logError('The coins could not be loaded', error)
      this.end(TestResultCode.Aborted)
    })
  }

  private async addCoins(game: Engine, player: Actor): Promise<void> {
    const { itemToCollect } = this.settings
    const grid = layCoins({ width: game.drawWidth, height: game.drawHeight }, this.settings)
    const { rows, columns, coin } = grid
    log(`cells in row: ${columns}, rows: ${rows}`)
    const image = new ImageSource(itemToCollect.img)
    await image.load()
    const sprite = image.toSprite({ destSize: coin })
    // A 390 x 844 screen with coins of 48 x 51.6, a padding of 4 and none at the edges gives 7
    // columns and 15 rows, so 105 coins.
    this.totalItems = rows * columns
    if (this.total === 0) return this.end(TestResultCode.Aborted)
    for (let cell = 0; cell < this.total; cell += 1) {
      const { x, y } = grid.middleOf(cell)
      const actor = new Actor({ name: `coin (${cell % columns}, ${Math.floor(cell / columns)})`, pos: vec(x, y), z: 1 })
      actor.graphics.use(sprite)
      this.coins.set(cell, actor)
      this.add(actor)
    }
    this.followFinger(game, player, grid)
  }

  private followFinger(game: Engine, player: Actor, grid: CoinGrid): void {
    let [isDown, isStarted] = [false, false]
    const go = (point: Vector) => {
      player.pos = point
      this.collect(grid.cellAt(point))
    }
    const { primary } = game.input.pointers
    // A tap collects the coin under it too, but the timer waits for the first move.
    primary.on('down', ({ worldPos }) => {
      isDown = true
      go(worldPos)
    })
    primary.on('up', () => {
      isDown = false
    })
    primary.on('move', event => {
      // A mouse also moves with no button down, and that must not collect.
      if (!isDown || this.isOver) return
      if (!isStarted) this.line.callStartTimer(null)
      isStarted = true
      for (const point of wayOf(event, game)) go(point)
    })
  }

  private collect(cell: number | undefined): void {
    const coin = cell === undefined || this.isOver ? undefined : this.coins.get(cell)
    if (cell === undefined || !coin) return
    this.coins.delete(cell)
    coin.kill()
    this.itemsCount += 1
    // Sent before the end, so the page has the full count when the result comes.
    this.line.callItemCollected({ totalCollected: this.counter })
    if (this.counter === this.total) this.end(TestResultCode.Pass)
  }

  /** Only the first end counts. */
  private end(result: TestResultCode): void {
    if (this.isOver) return
    // Set before the page is told, so a stop of the engine that follows can't send a second end.
    this.isOver = true
    for (const coin of this.coins.values()) coin.kill()
    this.line.callEnd({ result, data: { total: this.total, totalCollected: this.counter } })
  }
}

/** Every place where the finger has been since the last picture: a quick one passes several coins. */
function wayOf({ nativeEvent, worldPos }: PointerEvent, game: Engine): Vector[] {
  // Where the browser can't list the points between two events, the current one is all there is.
  const parts = (nativeEvent as globalThis.PointerEvent).getCoalescedEvents?.() ?? []
  return [...parts.map(({ pageX, pageY }) => game.screen.pageToWorldCoordinates(vec(pageX, pageY))), worldPos]
}

async function draw(actor: Actor, address: string, width: number): Promise<void> {
  const image = new ImageSource(address)
  await image.load()
  // The height follows from the picture, whose size is known once it is loaded: 100 x 150 drawn 72
  // wide becomes 108 high.
  actor.graphics.use(image.toSprite({ destSize: { width, height: (width * image.height) / image.width } }))
}
