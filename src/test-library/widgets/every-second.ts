interface Clock {
  /** It measures something that goes on while the customer is away. */
  measures?: boolean
}

/** Calls back each second, but not while the customer takes a call or uses another app. Returns the way to stop. */
export function everySecond(callBack: () => void, { measures = false }: Clock = {}): () => void {
  const timer = setInterval(() => {
    if (measures || !document.hidden) callBack()
  }, 1000)
  return () => clearInterval(timer)
}
