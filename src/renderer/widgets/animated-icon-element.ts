import lottie, { type AnimationItem } from 'lottie-web/build/player/lottie_light';
import { reducedMotion } from '../themes/reduced-motion.ts';

interface Marker {
  tm: number;
  cm: string;
  dr: number;
}

/**
 * Plays the default segment of a vector animation each time the pointer enters the enclosing element that `target`
 * names. `colors` recolours classes of shapes: "primary:#e8e8ea,secondary:#38bdf8".
 */
class AnimatedIconElement extends HTMLElement {
  icon: { markers: Marker[] } | undefined;
  #animation: AnimationItem | undefined;
  #area: Element | null = null;

  connectedCallback() {
    const segment = this.icon?.markers.find(({ cm }) => cm.startsWith('default:'));
    if (!this.icon || !segment) return;
    this.#animation = lottie.loadAnimation({
      container: this,
      renderer: 'svg',
      loop: false,
      autoplay: false,
      // The player writes into the data that it is given: a copy, and one in which no two shapes are the same object.
      animationData: JSON.parse(JSON.stringify(this.icon)),
    });
    this.#animation.goToAndStop(segment.tm, true);
    for (const pair of this.getAttribute('colors')?.split(',') ?? []) {
      const [name = '', colour = ''] = pair.split(':');
      for (const shape of this.querySelectorAll<SVGElement>(`path.${name}`)) shape.style.stroke = colour;
    }
    this.#area = this.closest(this.getAttribute('target') ?? '*');
    this.#area?.addEventListener('pointerenter', this.#play);
  }

  disconnectedCallback() {
    this.#area?.removeEventListener('pointerenter', this.#play);
    this.#animation?.destroy();
  }

  #play = () => {
    const segment = this.icon?.markers.find(({ cm }) => cm.startsWith('default:'));
    if (segment && this.#animation?.isPaused && !reducedMotion()) {
      this.#animation.playSegments([segment.tm, segment.tm + segment.dr], true);
    }
  };
}

customElements.define('sv-animated-icon', AnimatedIconElement);
