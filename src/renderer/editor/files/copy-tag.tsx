import type { Media } from '../../../shared/project/media.ts';
import { useT } from '../../words/use-t.ts';
import type { CopyState } from '../controller/copies/preview-copies.ts';
import { COPY_TEXTS, copyKind } from './copy-texts.ts';

/** Says in a few words, where a file's length stands otherwise, that it is being readied, or can't be. */
export function CopyTag({ kind, copy }: { kind: Media['kind']; copy: CopyState }) {
  const t = useT();
  const texts = COPY_TEXTS[copyKind(kind)];
  if (copy.state === 'making') {
    return (
      <span className="sv-note" role="status">
        <i className="sv-spinner" /> {t(texts.making)}
      </span>
    );
  }
  return (
    <span className="sv-problem" title={t(texts.failed)}>
      {t(texts.failed)}
    </span>
  );
}
