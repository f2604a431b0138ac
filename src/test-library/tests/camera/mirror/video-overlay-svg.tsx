/** The shape that the phone in the mirror should fill, over a camera's picture of any size. */
export function VideoOverlaySvg({ className }: { className?: string }) {
  return (
    <svg viewBox="0 0 100 100" preserveAspectRatio="none" className={className} aria-hidden="true">
      <path d="M0 0V100H100V0zM0 20H100L87.5 100H12.5z" fillRule="evenodd" fill="rgba(0, 0, 0, 0.5)" />
      <path d="M0 20H100L87.5 100H12.5z" fill="none" stroke="red" strokeWidth={3} vectorEffect="non-scaling-stroke" />
    </svg>
  )
}
