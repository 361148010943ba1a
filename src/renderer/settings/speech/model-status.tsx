import './model-status.css';
import {
  downloadPercent,
  formatModelSize,
  MODEL_FILES,
  MODEL_NAMES,
  type SpeechModelState,
} from '../../../shared/captions/speech-models.ts';
import type { TranscriptionModel } from '../../../shared/settings/choices.ts';
import { Icon } from '../../widgets/icon.tsx';
import { ProgressBar } from '../../widgets/progress-bar.tsx';
import { commonMessages } from '../../words/common-messages.ts';
import { useT } from '../../words/use-t.ts';
import { speechModelMessages } from './speech-model-messages.ts';

interface ModelStatusProps {
  model: TranscriptionModel;
  state: SpeechModelState;
}

/** Whether a speech model is there, and the way to get it. */
export function ModelStatus({ model, state }: ModelStatusProps) {
  const t = useT();
  switch (state.state) {
    case 'ready':
      return (
        <span className="sv-tag sv-model-ready">
          <Icon name="i-check" />
          {t(speechModelMessages.downloaded)}
        </span>
      );
    case 'downloading': {
      const percent = downloadPercent(state);
      const cancel = () =>
        strovia
          .cancelModelDownload(model)
          .catch((error) => console.error("[settings] a model's download couldn't be ended", error));
      return (
        <span className="sv-model-download">
          <ProgressBar name={t(speechModelMessages.downloading, { model: t(MODEL_NAMES[model]) })} percent={percent} />
          <span>{percent}%</span>
          <button type="button" className="btn sv-small" onClick={cancel}>
            {t(commonMessages.cancel)}
          </button>
        </span>
      );
    }
    default: {
      const size = formatModelSize(MODEL_FILES[model].bytes);
      const download = () =>
        strovia
          .downloadModel(model)
          .catch((error) => console.error("[settings] a model's download couldn't be started", error));
      return (
        <button type="button" className="btn sv-small" onClick={download}>
          <Icon name="i-download" />
          {state.state === 'failed' ? t(speechModelMessages.retry) : t(speechModelMessages.download, { size })}
        </button>
      );
    }
  }
}
