/**
 * A labelled list of a few texts, whose selection the caller holds: picking one calls `choose`,
 * and the list follows once `value` changes.
 */
interface ChoiceProps<Value extends string> {
  label: string
  texts: Record<Value, string>
  value: Value
  choose(value: Value): void
}

/** One of a few texts. */
export function Choice<Value extends string>({ label, texts, value, choose }: ChoiceProps<Value>) {
  // The options come from the keys of `texts`, which is why the cast holds.
  return (
    <label className="setting">
      {label}
      <select className="choice" value={value} onChange={({ target }) => choose(target.value as Value)}>
        {Object.entries<string>(texts).map(([option, text]) => (
          <option key={option} value={option}>
            {text}
          </option>
        ))}
      </select>
    </label>
  )
}
