import './panel-tabs.css';
import { type ReactNode, type RefObject, useEffect, useRef } from 'react';
import { Icon } from '../../widgets/icon.tsx';

interface PanelTabsProps<Tab extends string> {
  /** The panel's own name, and that of its row of tabs where it is another. */
  name: string;
  tabsName?: string;
  tabs: readonly { id: Tab; icon: string; label: string; count?: number }[];
  shown: Tab;
  onShow: (tab: Tab) => void;
  /** What kind of thing the contents are about. Those about another are seen from their top. */
  about?: string | undefined;
  children: ReactNode;
  /** Stays beneath the contents, whichever tab shows. */
  foot?: ReactNode;
}

/** A panel beside the preview: tabs that stay, over contents that scroll. */
export function PanelTabs<Tab extends string>({
  name,
  tabsName = name,
  tabs,
  shown,
  onShow,
  about = '',
  children,
  foot,
}: PanelTabsProps<Tab>) {
  const panel = useRef<HTMLElement>(null);
  useEffect(() => settleTypingIn(panel), []);
  return (
    <section ref={panel} className="sv-side-panel" aria-label={name}>
      <header>
        <div role="tablist" aria-label={tabsName} className="sv-panel-tabs">
          {tabs.map(({ id, icon, label, count }) => (
            <button key={id} type="button" role="tab" aria-selected={id === shown} onClick={() => onShow(id)}>
              <Icon name={icon} />
              <span>{label}</span>
              {count !== undefined && <small>{count}</small>}
            </button>
          ))}
        </div>
      </header>
      <div key={`${shown} ${about}`} role="tabpanel" className="sv-side-body">
        {children}
      </div>
      {foot}
    </section>
  );
}

/**
 * A press elsewhere may select another item, and only then take the keyboard from a field here. What was typed for the
 * first item must be settled before. Answers how to end that.
 */
function settleTypingIn(panel: RefObject<HTMLElement | null>): () => void {
  const settle = ({ target }: PointerEvent) => {
    const typing = document.activeElement;
    const isHere = typing instanceof HTMLElement && panel.current?.contains(typing);
    if (isHere && !panel.current?.contains(target as Node)) typing.blur();
  };
  addEventListener('pointerdown', settle, true);
  return () => removeEventListener('pointerdown', settle, true);
}
