/*
 * Draws a single burst of particles on a canvas that covers the window. After the first render the
 * particles are thrown from one point, then each animation frame moves and redraws them until the
 * time is up. The clock decides fading and the end, while movement goes by frames, so a faster
 * screen carries the particles further in the same time.
 */
import { afterNextRender, Component, DestroyRef, inject, viewChild, type ElementRef } from '@angular/core';

const DURATION = 3000;
const PARTICLE_COUNT = 150;
const COLORS = Array.from({ length: 12 }, (_, place) => `hsl(${30 * place} 90% 60%)`);

/** One burst of confetti over the whole window, for those who like things to move. */
@Component({
  selector: 'app-confetti',
  template: `<canvas #canvas class="confetti-canvas size-full"></canvas>`,
  host: { class: 'pointer-events-none fixed inset-0 z-9999 motion-reduce:hidden', 'aria-hidden': 'true' },
})
export class ConfettiComponent {
  private readonly canvasRef = viewChild.required<ElementRef<HTMLCanvasElement>>('canvas');
  private animationId = 0;

  constructor() {
    // The canvas exists only once the view is rendered, and this callback doesn't run on the
    // server.
    afterNextRender(() => this.launch());
    inject(DestroyRef).onDestroy(() => cancelAnimationFrame(this.animationId));
  }

  private launch(): void {
    const canvas = this.canvasRef().nativeElement;
    const context = canvas.getContext('2d');
    if (!context) return;
    [canvas.width, canvas.height] = [innerWidth, innerHeight];
    const particles = Array.from({ length: PARTICLE_COUNT }, () =>
      throwFrom(canvas.width / 2, 0.3 * canvas.height),
    );
    const start = performance.now();
    const animate = () => {
      const progress = (performance.now() - start) / DURATION;
      // Clearing comes before the check for the end, so the last frame leaves an empty canvas.
      context.clearRect(0, 0, canvas.width, canvas.height);
      if (progress > 1) return;
      // Reaches 0 at a progress of 1 / 1.2, about 2500 ms, so nothing is visible when the loop
      // stops.
      context.globalAlpha = Math.max(0, 1 - 1.2 * progress);
      for (const particle of particles) {
        move(particle);
        draw(particle, context);
      }
      // Every frame has a new id; keeping the latest lets destruction cancel the one still
      // pending.
      this.animationId = requestAnimationFrame(animate);
    };
    animate();
  }
}

type Particle = ReturnType<typeof throwFrom>;

/** Speeds are in pixels per frame, turns in degrees. */
function throwFrom(x: number, y: number) {
  // Any direction, at 4 to 12 pixels per frame before each axis is scaled by 0.5 to 1.5. The 4
  // taken from vy below gives an upward push, as y grows downwards.
  const [angle, speed] = [2 * Math.PI * Math.random(), 4 + 8 * Math.random()];
  return {
    x,
    y,
    vx: Math.cos(angle) * speed * (0.5 + Math.random()),
    vy: Math.sin(angle) * speed * (0.5 + Math.random()) - 4,
    size: 4 + 6 * Math.random(),
    color: COLORS[Math.floor(COLORS.length * Math.random())],
    rotation: 360 * Math.random(),
    rotationSpeed: 12 * (Math.random() - 0.5),
    shape: Math.random() > 0.5 ? 'rect' : 'circle',
  };
}

/** By one frame: it falls faster and faster, and the air holds it back. */
function move(particle: Particle): void {
  particle.x += particle.vx;
  particle.y += particle.vy;
  // A particle starting at -4 rises for about 27 frames before it begins to fall.
  particle.vy += 0.15;
  particle.vx *= 0.99;
  particle.rotation += particle.rotationSpeed;
}

function draw({ x, y, size, color, rotation, shape }: Particle, context: CanvasRenderingContext2D): void {
  // Without save and restore, the shift and turn of each particle would add to those of the next.
  context.save();
  context.translate(x, y);
  context.rotate((rotation * Math.PI) / 180);
  context.fillStyle = color;
  context.beginPath();
  // Both shapes are centred on the origin, so they spin around their own middle: size 8 gives a
  // rectangle of 8 by 4 from (-4, -2).
  if (shape === 'rect') context.rect(-size / 2, -size / 4, size, size / 2);
  else context.arc(0, 0, size / 2, 0, 2 * Math.PI);
  context.fill();
  context.restore();
}
