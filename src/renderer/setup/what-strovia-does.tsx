import './what-strovia-does.css';
import { Icon } from '../widgets/icon.tsx';
import { useT } from '../words/use-t.ts';
import { setupMessages } from './setup-messages.ts';

/** The way of a clip, from the stream to the finished files. */
export function WhatStroviaDoes({ captureSeconds }: { captureSeconds: number }) {
  const t = useT();
  const loop = [
    { icon: 'i-monitor', title: t(setupMessages.watch), text: t(setupMessages.watchText) },
    {
      icon: 'i-scissors',
      title: t(setupMessages.clip),
      text: t(setupMessages.clipText, { seconds: captureSeconds }),
    },
    { icon: 'ph-sliders-horizontal', title: t(setupMessages.edit), text: t(setupMessages.editText) },
    { icon: 'i-export', title: t(setupMessages.render), text: t(setupMessages.renderText) },
  ];
  return (
    <ul className="sv-loop" aria-label={t(setupMessages.whatStroviaDoes)}>
      {loop.map(({ icon, title, text }) => (
        <li key={icon} className="sv-inset">
          <Icon name={icon} />
          <b>{title}</b>
          <span className="sv-note">{text}</span>
        </li>
      ))}
    </ul>
  );
}
