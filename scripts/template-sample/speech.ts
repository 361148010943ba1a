import { execFileSync } from 'node:child_process';
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';

/** What the streamer says, each sentence with the second at which it begins. */
const SENTENCES: readonly (readonly [start: number, text: string])[] = [
  [0.02, 'Okay, wait for it.'],
  [2.47, 'He is right there behind the wall.'],
  [5.85, 'Nobody saw us coming in here.'],
  [8.85, 'Chat, are you ready?'],
  [11.39, 'Three, two, one, go!'],
  [14.47, 'Oh my God, what was that shot?'],
  [17.94, 'I did not even aim at him!'],
  [20.96, 'Look at this, look at the score now.'],
  [24.85, 'One more round and we take the whole thing.'],
  [28.95, 'Somebody clip that, please.'],
  [32.78, 'That goes straight on the channel tonight.'],
];

/** A voice that anybody may use, a little slower than it speaks by itself. */
const SPEAK = `
(voice_cmu_us_slt_arctic_hts)
(Parameter.set 'Duration_Stretch 1.2)
(define (say file text)
  (let ((utt (utt.synth (eval (list 'Utterance 'Text text)))))
    (utt.save.wave utt file 'riff)
    (mapcar (lambda (w) (format t "%s %f %f\\n" (item.name w) (item.feat w "word_start") (item.feat w "word_end")))
      (utt.relation.items utt 'Word))))
`;

export interface Sentence {
  /** Its sound, and the second of the video at which that begins: the voice takes breath first. */
  readonly file: string;
  readonly start: number;
  readonly words: readonly { text: string; start: number; end: number }[];
}

/** Speaks every sentence into a file of the folder. */
export function speak(folder: string): Sentence[] {
  return SENTENCES.map(([begin, text], index) => {
    const file = join(folder, `${index}.wav`);
    const script = join(folder, 'speak.scm');
    writeFileSync(script, `${SPEAK}(say "${file}" "${text}")`);
    const heard = execFileSync('festival', ['--batch', script], { encoding: 'utf8' }).trim().split('\n');
    const times = heard.map((line) => line.split(' ').slice(1).map(Number) as [number, number]);
    const start = begin - (times[0]?.[0] ?? 0);
    const words = text.split(' ').map((word, place) => {
      const [from, to] = times[place] ?? [0, 0];
      return { text: word, start: start + from, end: start + to };
    });
    return { file, start, words };
  });
}
