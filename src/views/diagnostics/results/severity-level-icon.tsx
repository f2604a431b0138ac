/** A ring around an icon, of which as many quarters are drawn as the matter is grave. */
export function SeverityLevelIcon({ parts }: { parts: number }) {
  return (
    <svg viewBox="0 0 48 48" width="100%" height="100%" fill="none" stroke="currentColor" aria-hidden="true">
      <circle cx="24" cy="24" r="24" fill="currentColor" fillOpacity="0.1" stroke="none" />
      {Array.from({ length: parts }, (_, part) => (
        <path
          key={`quarter ${String(part)}`}
          d="M27 3.2A21 21 0 0 1 44.8 21"
          strokeWidth="2.5"
          strokeLinecap="round"
          transform={`rotate(${part * 90} 24 24)`}
        />
      ))}
    </svg>
  )
}
