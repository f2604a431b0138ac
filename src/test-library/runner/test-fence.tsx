import { Component, type ReactNode } from 'react'

/** A test that can't be drawn leaves the page empty, and says so. */
export class TestFence extends Component<{ children: ReactNode; onFailure(): void }, { failed: boolean }> {
  override state = { failed: false }

  static getDerivedStateFromError() {
    return { failed: true }
  }

  override componentDidCatch() {
    this.props.onFailure()
  }

  override render() {
    return this.state.failed ? null : this.props.children
  }
}
