import { type RefObject, useEffect } from 'react';

/** Ends the typing in a field with a press anywhere but in these areas, before the press does anything else. */
export function useBlurOnPressAway(field: RefObject<HTMLElement | null>, area: RefObject<HTMLElement | null> = field) {
  useEffect(() => {
    const onPress = ({ target }: PointerEvent) => {
      const isAway = [field, area].every(({ current }) => !current?.contains(target as Node));
      if (isAway) field.current?.blur();
    };
    addEventListener('pointerdown', onPress, true);
    return () => removeEventListener('pointerdown', onPress, true);
  }, [field, area]);
}
