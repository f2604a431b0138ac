/*
 * Holds what the three scenes and the page agree on: the settings with their defaults, the texts,
 * the events and the object that all scenes of a game share. The page puts the defaults into its
 * parameters, and each scene reads its pictures, sounds and sizes from there. Sounds are known by
 * their place in soundSceneSounds, from the choice through the quiz to the result.
 */
import type { VantrelEmitter } from '#native'
import type { TestResultCode } from '#shared'
import type { SpriteSheetSpec } from '../../../widgets/game-scene.ts'

/** A sound that the customer may have to name. */
export interface SoundChoice {
  label: string
  source: string
  /**
   * Shown on the answer's button, and again with the result.
   */
  icon: string
}

interface FontSettings {
  family: string
  /** In pixels. */
  size: number
  /**
   * In hex, as Color.fromHex reads it. The name of a color won't do.
   */
  color: string
}

export interface GameSettings {
  buttonsColor: string
  /**
   * Only the button that was tapped takes this color or the next. A wrong answer doesn't show
   * which one was right.
   */
  buttonCorrectColor: string
  buttonWrongColor: string
  titlesFontsSettings: FontSettings
  buttonsFontsSettings: FontSettings
  notSureFontsSettings: FontSettings
  /** To name the sound, in seconds. */
  lastSceneTimeout: number
  timerSize: number
  /** Volumes go from 0 to 1. */
  masterVolume: number
  /**
   * For the sound to be named, also when it is played again. The music, the effects and the
   * ambience follow masterVolume.
   */
  randomSoundVolume: number
  sounds: {
    slotMachineSceneSounds: { backgroundMusic: string; slotMachineArm: string; slotMachineRoller: string }
    /**
     * The game goes on without it, as it does without the music, the lever, the reels or the
     * applause. Only the sound to be named has to load.
     */
    backgroundAmbienceSound: string
    /**
     * The order counts: the place chosen here is compared with the place of the tapped button, and
     * goes along with the result.
     */
    soundSceneSounds: SoundChoice[]
    correctAnswer: string
  }
  soundWaveImage: SpriteSheetSpec
  bouncingArrowImage: string
  /**
   * One reel each, from left to right. There has to be at least one, because the end of the last
   * reel leads to the next scene.
   */
  rollersImages: SpriteSheetSpec[]
  leverUpImage: string
  leverDownImage: string
  slotMachineImage: string
  backgroundImage: string
  vegasImage: SpriteSheetSpec
}

/**
 * The part of the page's strings that the scenes draw themselves.
 */
export type GameTexts = Record<
  | 'slotMachineInstructions'
  | 'soundInstructions'
  | 'quizInstructions'
  | 'rightAnswerInstructions'
  | 'wrongAnswerInstructions'
  | 'notSureInstructions',
  string
>

/** What the scenes tell the page around them. */
export interface GameEvents {
  /** With the place of the sound that was played, or -1. */
  end: { result: TestResultCode; data: number }
  /** So many seconds that the sound lasts. */
  startTimer: { data: number }
}

/** What all scenes of a game share. */
export interface Game {
  settings: GameSettings
  texts: GameTexts
  line: VantrelEmitter<unknown, GameEvents>
  /** Aborts when the game leaves the page. */
  signal: AbortSignal
}

const picture = (name: string) => `./images/tests/slots/${name}.svg`
/**
 * Shared by the sound wave and the sign: 5 rows of 10 make the 50 frames.
 */
const frames = { rows: 5, cols: 10, numOfFrames: 50, animationSpeed: 40 }

export const dogSound = { label: 'Dog', source: './sounds/dog_barking.mp3', icon: picture('dog') }
export const bikeHornSound = { label: 'Bike Horn', source: './sounds/horn_honking.mp3', icon: picture('horn') }
export const duckSound = { label: 'Duck', source: './sounds/duck_quacking.mp3', icon: picture('duck') }
/** It is offered, but never the right answer. */
export const noSound = { label: 'No Sound', source: '', icon: picture('none') }

export const gameSettings: GameSettings = {
  buttonsColor: '#FFFFFF',
  buttonCorrectColor: '#00FF00',
  buttonWrongColor: '#FF0000',
  titlesFontsSettings: { family: 'Bangers', size: 24, color: '#FFFFFF' },
  buttonsFontsSettings: { family: 'Bangers', size: 20, color: '#000000' },
  notSureFontsSettings: { family: 'Bangers', size: 24, color: '#FFFFFF' },
  lastSceneTimeout: 30,
  timerSize: 50,
  masterVolume: 1,
  randomSoundVolume: 1,
  sounds: {
    slotMachineSceneSounds: {
      backgroundMusic: './sounds/slots_music.mp3',
      slotMachineArm: './sounds/slots_machine_arm.mp3',
      slotMachineRoller: './sounds/slots_machine_reel.mp3',
    },
    backgroundAmbienceSound: './sounds/bg_ambience.mp3',
    soundSceneSounds: [dogSound, bikeHornSound, duckSound],
    correctAnswer: './sounds/slots_correct_answer.mp3',
  },
  soundWaveImage: {
    ...frames,
    image: './images/Soundwave_Sprite-sheet_200x175px.png',
    spriteWidth: 200,
    spriteHeight: 175,
  },
  bouncingArrowImage: picture('arrow'),
  rollersImages: [1, 2, 3].map(reel => ({
    image: `./images/reel-${reel}-Sprite-sheet_120x90px.png`,
    rows: 15,
    cols: 10,
    spriteWidth: 90,
    spriteHeight: 120,
    animationSpeed: 40,
    numOfFrames: 150,
  })),
  leverUpImage: picture('lever-up'),
  leverDownImage: picture('lever-down'),
  slotMachineImage: picture('machine'),
  backgroundImage: picture('background'),
  vegasImage: {
    ...frames,
    image: './images/Vegas-sign-Sprite-sheet_190x135px.png',
    spriteWidth: 190,
    spriteHeight: 135,
  },
}
