import './modal.css';
import { type ReactNode, useId, useLayoutEffect, useRef } from 'react';
import { dialogClosed, dialogOpened } from '../themes/window-frame.ts';
import { commonMessages } from '../words/common-messages.ts';
import { useT } from '../words/use-t.ts';
import { Icon } from './icon.tsx';
import { leaveGracefully } from './leave-gracefully.ts';

interface ModalProps {
  title: string;
  subtitle?: ReactNode;
  /** Asks the owner to stop rendering the dialog. */
  onClose?: () => void;
  /** The user can't dismiss it: no close button, and Escape and presses outside do nothing. */
  required?: boolean;
  className?: string;
  children?: ReactNode;
  footer?: ReactNode;
}

/** The application's dialog: open as long as it is rendered. The element with `data-autofocus` gets the focus. */
export function Modal({ title, subtitle, onClose, required = false, className, children, footer }: ModalProps) {
  const t = useT();
  const heading = useId();
  const dialog = useRef<HTMLDialogElement>(null);

  // biome-ignore lint/correctness/useExhaustiveDependencies: it opens once, as it is first rendered
  useLayoutEffect(() => {
    const element = dialog.current;
    if (!element) return;
    if (!element.open) element.showModal();
    const first = element.querySelector<HTMLElement>('[data-autofocus]') ?? (required ? element : null);
    first?.focus();
    dialogOpened(element);
    return () => {
      dialogClosed();
      leaveGracefully(element, {
        keyframes: [
          { opacity: 1, scale: 1, translate: '0 0' },
          { opacity: 0, scale: 0.96, translate: '0 6px' },
        ],
        duration: 200,
        backdrop: true,
      });
      // Gives the focus back to what had it before; an element that is only taken away would lose it.
      element.close();
    };
  }, []);

  return (
    <dialog
      ref={dialog}
      className={className ? `modal ${className}` : 'modal'}
      aria-labelledby={heading}
      tabIndex={-1}
      {...{ closedby: required ? 'none' : 'any' }}
      onCancel={(event) => {
        // A file box inside has a cancel event of its own; one that can't be held back is followed by onClose.
        if (event.target !== event.currentTarget || !event.cancelable) return;
        event.preventDefault();
        if (!required) onClose?.();
      }}
      onClose={(event) => {
        if (event.target === dialog.current) onClose?.();
      }}
    >
      <header>
        <div>
          <h2 id={heading}>{title}</h2>
          {subtitle && <p className="sv-note">{subtitle}</p>}
        </div>
        {!required && (
          <button
            type="button"
            className="btn sv-quiet sv-icon sv-small x"
            aria-label={t(commonMessages.close)}
            onClick={onClose}
          >
            <Icon name="i-close" />
          </button>
        )}
      </header>
      <div className="modal-body">{children}</div>
      <footer className="modal-foot">{footer}</footer>
    </dialog>
  );
}
