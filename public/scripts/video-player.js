/**
 * The element <kintavo-player video="address">: plays the video at once and can be closed and opened again. While the
 * video is open, its close control carries the id "closeVideo".
 */
const style = document.createElement('style')
style.textContent = `
  kintavo-player { position: relative; display: grid; flex: 1; min-height: 0; border-radius: 16px; overflow: hidden; background: #0c1826; color: #fff; }
  kintavo-player video { width: 100%; height: 100%; object-fit: contain; }
  kintavo-player button { display: grid; place-items: center; width: 48px; height: 48px; padding: 0; border: 0; border-radius: 50%; background: rgb(12 24 38 / .7); color: inherit; font: 24px/1 "Material Icons"; cursor: pointer; }
  kintavo-player #closeVideo { position: absolute; top: 8px; right: 8px; }
  kintavo-player .player-cta-background { display: grid; place-content: center; justify-items: center; gap: 16px; padding: 24px; text-align: center; background: center / contain no-repeat; }
  kintavo-player .player-cta-background button { width: 72px; height: 72px; background: #fff; color: #0059b9; font-size: 40px; }
`
document.head.append(style)

customElements.define(
  'kintavo-player',
  class extends HTMLElement {
    connectedCallback() {
      this.play()
    }

    play() {
      const video = document.createElement('video')
      video.src = this.getAttribute('video')
      video.controls = true
      video.autoplay = true
      video.playsInline = true
      video.onerror = () => this.offer('This video can\u2019t be played right now.')
      const close = this.button('close', 'Close video', () => this.offer(''))
      close.id = 'closeVideo'
      this.replaceChildren(video, close)
    }

    offer(message) {
      const panel = document.createElement('div')
      panel.className = 'player-cta-background'
      panel.setAttribute('role', 'status')
      panel.append(this.button('play_arrow', 'Play video', () => this.play()), message)
      this.replaceChildren(panel)
    }

    button(glyph, name, press) {
      const button = document.createElement('button')
      button.type = 'button'
      button.textContent = glyph
      button.setAttribute('aria-label', name)
      button.onclick = press
      return button
    }
  },
)
