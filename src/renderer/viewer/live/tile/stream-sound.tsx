import { useStore } from '../../../stores/store.ts';
import { setLevel, stepLevel, useLevel } from '../../../widgets/volume-level.ts';
import { useWheelVolume } from '../../../widgets/wheel-volume.ts';
import { VolumeControl } from '../../player/volume-control.tsx';
import type { LiveStream } from '../stream/live-stream.ts';
import { heard, switchSound } from '../streams/open-streams.ts';

/** The wheel over a stream that is heard sets the level, which then shows for a moment. */
export function useSoundWheel({ streamerId }: LiveStream) {
  const isHeard = useStore(heard).includes(streamerId);
  const { onWheel, showing } = useWheelVolume((step) => isHeard && stepLevel(step));
  return { onWheel, showing: showing && isHeard };
}

interface StreamSoundProps {
  stream: LiveStream;
  name: string;
  showing: boolean;
}

/** The sound of one stream; the level is that of all players. */
export function StreamSound({ stream: { streamerId }, name, showing }: StreamSoundProps) {
  return (
    <VolumeControl
      name={name}
      on={useStore(heard).includes(streamerId)}
      level={useLevel()}
      showing={showing}
      onMute={() => switchSound(streamerId)}
      onLevel={setLevel}
    />
  );
}
