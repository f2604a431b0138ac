import { expect, test, vi } from 'vitest'
import { createTemplateScope, deferred, InputType, ValidationType } from '#shared'
import { runFlow } from '../stage.testing.ts'
import { showErrorPrompt } from './error-prompt.ts'
import { openNotices } from './open-notices.ts'
import { createPreloaderHelper } from './preloader.ts'
import { openFullScreenPrompt, showPrompt, showPromptConfig, showPromptWhile } from './prompts.ts'
import { changePhone, RefusedByPhoneError } from './refused-by-phone.ts'
import { askForText, showTextInputPrompt } from './text-prompt.ts'

const document = {
  prompts: {
    reset: {
      id: 'imei',
      title: 'Reset ${name}$',
      description: 'Reset ${name.toUpperCase()}$?',
      options: [{ id: 'yes', caption: 'Yes', level: 'primary' }, { id: 'no' }],
    },
    wait: { title: 'Wait' },
  },
}
const values = createTemplateScope({ name: 'Ana' })

test('a prompt answers the chosen option and leaves the screen', async () => {
  const customer = runFlow(toolkit => showPrompt(document, 'reset', toolkit, { values }))
  const prompt = await customer.sees('Prompt')
  expect(prompt.input).toMatchObject({
    title: 'Reset ${name}$',
    description: 'Reset ANA?',
    options: [
      { id: 'yes', caption: 'Yes', level: 'primary' },
      { id: 'no', caption: '' },
    ],
  })
  prompt.done({ optionSelected: 'no' })
  expect(await customer.result).toBe('no')
})

test('Back gives the answer that changes nothing, and is free again once the prompt has gone', async () => {
  const notice = { prompts: { read: { title: 'Done', options: [{ id: 'ok' }] } } }
  const pending = new Promise<never>(() => {})
  for (const [shown, name, answer, options] of [
    [document, 'reset', 'no', {}],
    [document, 'reset', 'no', { pending }],
    [notice, 'read', 'ok', {}],
  ] as const) {
    const customer = runFlow(toolkit => showPrompt(shown, name, toolkit, options))
    await customer.sees('Prompt')
    for (const goBack of openNotices.keys()) goBack()
    expect(await customer.result).toBe(answer)
    expect(openNotices.size).toBe(0)
  }
})

test('a question that nothing has changed for is away for a moment before it comes back', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] })
  const again = { prompts: { connect: { title: 'No Wi-Fi', options: [{ id: 'look' }] } } }
  const customer = runFlow(async toolkit => {
    await showPrompt(again, 'connect', toolkit)
    return showPrompt(again, 'connect', toolkit)
  })
  ;(await customer.sees('Prompt')).done({ optionSelected: 'look' })
  await vi.advanceTimersByTimeAsync(500)
  expect(customer.shows()).toEqual([])
  await vi.advanceTimersByTimeAsync(500)
  expect(customer.shows()).toEqual(['Prompt'])
  customer.cancel()
})

test('a prompt that is configured nowhere answers nothing, without a word to the customer', async () => {
  const customer = runFlow(async toolkit => {
    openFullScreenPrompt({}, 'missing', toolkit)()
    return [
      await showPrompt(document, 'missing', toolkit),
      await showTextInputPrompt(document, 'missing', toolkit, {}),
      await showPromptWhile({}, 'missing', toolkit, Promise.resolve('done')),
    ]
  })
  expect(await customer.result).toEqual([undefined, undefined, 'done'])

  const fallback = runFlow(toolkit => showPrompt({}, 'missing', toolkit, { fallback: { title: 'Fallback' } }))
  expect((await fallback.sees('Prompt')).input).toMatchObject({ title: 'Fallback', options: [] })
})

test('pending work and the customer answer a prompt, whichever comes first', async () => {
  const work = deferred<number>()
  const byWork = runFlow(toolkit => showPrompt(document, 'wait', toolkit, { pending: work.promise }))
  await byWork.sees('Prompt')
  work.resolve(5)
  expect(await byWork.result).toBe(5)

  const failing = runFlow(toolkit =>
    showPrompt(document, 'wait', toolkit, { pending: Promise.reject(new Error('no')) }),
  )
  expect(await failing.result).toBeUndefined()

  const late = deferred()
  const byCustomer = runFlow(async toolkit => {
    const option = await showPrompt(document, 'wait', toolkit, { pending: late.promise })
    toolkit.view(1, toolkit.views.Prompt, { title: `after ${option}`, options: [] })
    late.resolve()
    await late.promise
    return new Promise<never>(() => {})
  })
  ;(await byCustomer.sees('Prompt')).done({ optionSelected: 'ok' })
  expect((await byCustomer.sees('Prompt')).input.title).toBe('after ok')
  await new Promise(resolve => setTimeout(resolve))
  expect(byCustomer.shows()).toEqual(['Prompt'])
})

test('a full-screen prompt stands as long as the work, also when that fails', async () => {
  const work = deferred()
  const customer = runFlow(async toolkit => {
    await showPromptWhile(document, 'wait', toolkit, work.promise).catch(() => {})
    await toolkit.view(0, toolkit.views.Text)
  })
  expect((await customer.sees('PromptFullScreen')).input.title).toBe('Wait')
  work.reject(new Error('lost'))
  await customer.sees('Text')
  expect(customer.shows()).toEqual(['Text'])
})

test('an entered value is answered as text', async () => {
  const customer = runFlow(toolkit =>
    showTextInputPrompt(document, 'reset', toolkit, { strings: { label: 'IMEI' } }, values),
  )
  const prompt = await customer.sees('TextInputPrompt')
  expect(prompt.input).toMatchObject({
    description: 'Reset ANA?',
    textInput: { id: 'imei', autoFocus: true, required: true, strings: { label: 'IMEI' } },
  })
  prompt.done({ value: 42 })
  expect(await customer.result).toBe('42')
})

test('a question configures its field, and the journey says what stands in it and how it is checked', async () => {
  const strings = { label: 'email_label', placeholder: 'name@example.com' }
  const inputField = { strings, autoFocus: false, inputType: InputType.Email }
  const question = { type: 'noEmailProvided', validationOptions: { regex: '@' }, inputField, confirmationTitle: 'Sent' }
  const customer = runFlow(async toolkit => {
    toolkit.language('english')
    toolkit.strings({ english: { email_label: 'Email' } })
    const email = { validationFunction: ValidationType.Email, strings: { defaultValue: 'ana@example.com' } }
    return askForText(question, toolkit, email)
  })
  const prompt = await customer.sees('TextInputPrompt')
  expect(prompt.input).toMatchObject({
    confirmationTitle: 'Sent',
    textInput: {
      id: 'noEmailProvided',
      autoFocus: false,
      inputType: 'email',
      validationFunction: 'email',
      validationOptions: { regex: '@' },
      strings: { label: 'Email', placeholder: 'name@example.com', defaultValue: 'ana@example.com' },
    },
  })
  prompt.done({ value: '' })
  expect(await customer.result).toBe('')
})

test('a question stands over what covers the screen, and both leave what the flow shows', async () => {
  const customer = runFlow(async toolkit => {
    toolkit.view(0, toolkit.views.Text)
    toolkit.view(1, toolkit.views.Preloader)
    const uncover = openFullScreenPrompt(document, 'wait', toolkit)
    await showPrompt(document, 'reset', toolkit)
    uncover()
    await new Promise(() => {})
  })
  const prompt = await customer.sees('Prompt')
  expect(customer.shows()).toEqual(['Text', 'Preloader', 'PromptFullScreen', 'Prompt'])
  prompt.done({ optionSelected: 'no' })
  await vi.waitFor(() => expect(customer.shows()).toEqual(['Text', 'Preloader']))
  customer.cancel()
})

test('an error prompt offers its configured ways on, or at least to stop', async () => {
  const strings = { english: { error_prompt_title: 'Problem ${code}$', action_caption_error_abort: 'Stop' } }
  const show = (actions: { type: string; caption: string }[]) =>
    runFlow(toolkit => {
      toolkit.language('english')
      return showErrorPrompt(toolkit, { strings, actions }, { errorCode: 401, values: { code: 'X' } })
    })

  const bare = show([])
  const prompt = await bare.sees('PromptError')
  expect(prompt.input).toMatchObject({
    title: 'Problem X',
    errorCode: 401,
    options: [{ id: 'cancel', caption: 'Stop', level: 'primary' }],
  })
  prompt.done({ optionSelected: 'cancel' })
  expect(await bare.result).toBe('cancel')

  const offered = show([{ type: 'retry', caption: 'Again' }])
  expect((await offered.sees('PromptError')).input.options).toEqual([{ id: 'retry', caption: 'Again' }])
})

test('what a phone refuses is told in its words', async () => {
  const refused = changePhone(() => Promise.reject({ message: 'notSupported', code: 1 }))
  await expect(refused).rejects.toThrow(new RefusedByPhoneError('notSupported'))
})

test('the loading view tells the stage of the work, until it is taken away', async () => {
  const customer = runFlow(async toolkit => {
    const preloader = createPreloaderHelper(toolkit)
    preloader.show()
    preloader.strings({ timeline: 'Nearly there' })
    preloader.show('timeline')
    await showPromptConfig({ title: 'Ready?' }, toolkit)
    preloader.remove()
    preloader.remove()
    await toolkit.view(1, toolkit.views.Text)
  })
  const prompt = await customer.sees('Prompt')
  expect((await customer.sees('Preloader')).input).toEqual({ information: 'Nearly there' })
  expect(customer.shows()).toEqual(['Preloader', 'Prompt'])
  prompt.done({ optionSelected: '' })
  await customer.sees('Text')
  expect(customer.shows()).toEqual(['Text'])
})
