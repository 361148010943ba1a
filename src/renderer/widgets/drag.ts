import './drag.css';
import { type RefObject, useEffect, useRef } from 'react';
import { scrollSpeed, startEdgeScroll } from './edge-scroll.ts';
import type { Point } from './menu-place.ts';
import { swallowClick, swallowClickAfterRelease } from './swallow-click.ts';

const THRESHOLD_PX = 4;

/** What is dragged: "render", "stream", "media", "pov" or "transition", and its id. */
export interface DragItem {
  kind: string;
  id: string;
}

interface DragSource {
  item: DragItem;
  /** The element that floats under the pointer: the pressed one unless given, none for null. */
  copy?: HTMLElement | null;
  onStart?: () => void;
  onEnd?: (landed: boolean) => void;
}

export interface DropPoint extends Point {
  under: Element;
}

export interface DropTarget {
  /** Asked on every move: would the item land here? */
  over: (item: DragItem, at: DropPoint) => boolean;
  leave?: () => void;
  drop: (item: DragItem, at: DropPoint) => void;
}

interface DragInProgress {
  source: DragSource;
  copy: HTMLElement | undefined;
  /** Where the pointer holds the copy, from its top left corner. */
  grab: Point;
  at?: DropPoint;
  over?: DropTarget | undefined;
  overElement?: Element | undefined;
  lands: boolean;
  stopScroll?: (() => void) | undefined;
  listening: AbortController;
}

const targets = new Map<Element, { current: DropTarget }>();
let drag: DragInProgress | undefined;

/** A layer above everything, dialogs included, with an inert clone of the element in it. */
function copyOf(element: HTMLElement): { layer: HTMLElement; clone: HTMLElement } {
  const { width, height } = element.getBoundingClientRect();
  const clone = element.cloneNode(true) as HTMLElement;
  for (const part of [clone, ...clone.querySelectorAll('[id]')]) part.removeAttribute('id');
  clone.inert = true;
  Object.assign(clone.style, { width: `${width}px`, height: `${height}px`, margin: '0' });
  const layer = document.createElement('div');
  layer.className = 'drag-copy';
  layer.popover = 'manual';
  layer.ariaHidden = 'true';
  layer.append(clone);
  // Inside its screen the clone keeps that screen's styles.
  (element.closest('.app > *') ?? document.body).append(layer);
  layer.showPopover();
  return { layer, clone };
}

const targetAt = (element: Element | null): [Element, DropTarget] | [] => {
  for (let at = element; at; at = at.parentElement) {
    const holder = targets.get(at);
    if (holder) return [at, holder.current];
  }
  return [];
};

function update(now: DragInProgress, { x, y }: Point) {
  const snap = (px: number) => Math.round(px * devicePixelRatio) / devicePixelRatio;
  if (now.copy) now.copy.style.transform = `translate(${snap(x - now.grab.x)}px, ${snap(y - now.grab.y)}px)`;
  const under = document.elementFromPoint(x, y);
  if (!under) return;
  now.at = { x, y, under };
  const [element, target] = targetAt(under);
  if (element !== now.overElement) now.over?.leave?.();
  now.overElement = element;
  now.over = target;
  now.lands = target?.over(now.source.item, now.at) ?? false;
  scrollAtEdge(now);
}

function scrollAtEdge(now: DragInProgress) {
  const speedNow = () => now.at && scrollSpeed(now.at.under, now.at.x, now.at.y);
  if (!speedNow()) {
    now.stopScroll?.();
    now.stopScroll = undefined;
  } else {
    now.stopScroll ??= startEdgeScroll(
      speedNow,
      () => now.at && update(now, now.at),
      () => {
        now.stopScroll = undefined;
      },
    );
  }
}

function end(dropped: boolean) {
  if (!drag) return;
  const { source, copy, over, at, lands, stopScroll, listening } = drag;
  drag = undefined;
  listening.abort();
  stopScroll?.();
  copy?.remove();
  document.documentElement.removeAttribute('data-dragging');
  if (dropped) swallowClick();
  else swallowClickAfterRelease();
  const landed = Boolean(dropped && lands && over && at);
  try {
    if (landed && at) over?.drop(source.item, at);
  } finally {
    over?.leave?.();
    source.onEnd?.(landed);
  }
}

function begin(source: DragSource, pressed: HTMLElement, press: Point, move: Point) {
  const original = source.copy === undefined ? pressed : source.copy;
  const made = original ? copyOf(original) : undefined;
  const grab = { x: 0, y: 0 };
  if (original && made) {
    const from = original.getBoundingClientRect();
    const layer = made.layer.getBoundingClientRect();
    const clone = made.clone.getBoundingClientRect();
    grab.x = press.x - from.left + clone.left - layer.left;
    grab.y = press.y - from.top + clone.top - layer.top;
  }
  const listening = new AbortController();
  const options = { capture: true, signal: listening.signal };
  const now: DragInProgress = { source, copy: made?.layer, grab, lands: false, listening };
  drag = now;
  const follow = (event: PointerEvent) => event.isPrimary && update(now, { x: event.clientX, y: event.clientY });
  addEventListener('pointermove', follow, options);
  addEventListener(
    'pointerup',
    (event) => {
      if (!event.isPrimary) return;
      follow(event);
      end(true);
    },
    options,
  );
  addEventListener('pointercancel', () => end(false), options);
  addEventListener('blur', (event) => event.target === window && end(false), options);
  document.documentElement.setAttribute('data-dragging', '');
  getSelection()?.removeAllRanges();
  source.onStart?.();
  update(now, move);
}

interface Press {
  button: number;
  isPrimary: boolean;
  pointerId: number;
  clientX: number;
  clientY: number;
  currentTarget: EventTarget | null;
}

/** Call it from an element's pointerdown: the press becomes a drag once the pointer has travelled 4 px. */
export function pressToDrag(press: Press, source: DragSource) {
  const pressed = press.currentTarget;
  if (press.button !== 0 || !press.isPrimary || drag || !(pressed instanceof HTMLElement)) return;
  const { pointerId, clientX: x, clientY: y } = press;
  const waiting = new AbortController();
  const options = { capture: true, signal: waiting.signal };
  addEventListener('selectstart', (event) => event.preventDefault(), options);
  addEventListener(
    'pointermove',
    (event) => {
      if (event.pointerId !== pointerId || Math.hypot(event.clientX - x, event.clientY - y) < THRESHOLD_PX) return;
      waiting.abort();
      if (!drag) begin(source, pressed, { x, y }, { x: event.clientX, y: event.clientY });
    },
    options,
  );
  addEventListener('pointerup', () => waiting.abort(), options);
  addEventListener('pointercancel', () => waiting.abort(), options);
}

/** Lets an element take dragged items for as long as its component is there. */
export function useDropTarget(element: RefObject<Element | null>, target: DropTarget) {
  const holder = useRef(target);
  useEffect(() => {
    holder.current = target;
  });
  useEffect(() => {
    const at = element.current;
    if (!at) return;
    targets.set(at, holder);
    return () => {
      if (targets.get(at) === holder) targets.delete(at);
    };
  });
}

/** Escape cancels a drag, and nothing else hears of it. Called once, as the page starts. */
export const watchDrags = () =>
  addEventListener(
    'keydown',
    (event) => {
      if (event.key !== 'Escape' || !drag) return;
      event.preventDefault();
      event.stopImmediatePropagation();
      end(false);
    },
    true,
  );
