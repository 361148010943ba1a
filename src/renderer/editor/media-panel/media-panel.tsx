import './media-panel.css';
import { type DragEvent, useState } from 'react';
import { Icon } from '../../widgets/icon.tsx';
import { useT } from '../../words/use-t.ts';
import { useEditor, useProject } from '../controller/editor-context.ts';
import { importFiles, pathsOf } from '../files/import-files.ts';
import { mediaPanelMessages } from './media-panel-messages.ts';
import { MediaRow } from './media-row.tsx';
import { OtherViews } from './other-views.tsx';
import { useFilesDraggedIn } from './use-files-dragged-in.ts';

const holdsFiles = ({ dataTransfer }: DragEvent) => dataTransfer.types.includes('Files');

/** The files of the project. */
export function MediaPanel() {
  const t = useT();
  const editor = useEditor();
  const { media } = useProject();
  const [isOver, setIsOver] = useState(false);
  const [finding, setFinding] = useState<string | null>(null);
  useFilesDraggedIn();

  const over = (event: DragEvent) => {
    if (!holdsFiles(event)) return;
    event.preventDefault();
    setIsOver(true);
  };
  async function drop(event: DragEvent) {
    setIsOver(false);
    if (!holdsFiles(event)) return;
    event.preventDefault();
    const { clientX: x, clientY: y } = event;
    const paths = await pathsOf(event.dataTransfer.files);
    if (paths.length > 0) await importFiles(editor, paths, { x, y });
  }

  const upload = (look: string) => (
    <button type="button" className={`btn ${look}`} onClick={() => importFiles(editor)}>
      <Icon name="i-import" />
      {t(mediaPanelMessages.uploadMedia)}
    </button>
  );
  return (
    <section
      className={isOver ? 'sv-media-panel sv-over' : 'sv-media-panel'}
      aria-label={t(mediaPanelMessages.media)}
      onDragOver={over}
      onDragLeave={({ currentTarget, relatedTarget }) => {
        if (!currentTarget.contains(relatedTarget as Node | null)) setIsOver(false);
      }}
      onDrop={drop}
    >
      <header>{upload('sv-small')}</header>
      <div>
        <OtherViews />
        {media.length === 0 ? (
          <div className="sv-no-media">
            <Icon name="i-import" />
            <p>{t(mediaPanelMessages.noMedia)}</p>
            {upload('sv-main')}
          </div>
        ) : (
          <ul>
            {media.map((item) => (
              <MediaRow
                key={item.id}
                media={item}
                isFinding={finding === item.id}
                onFinding={(isOn) => setFinding((now) => (isOn ? item.id : now === item.id ? null : now))}
              />
            ))}
          </ul>
        )}
      </div>
    </section>
  );
}
