/*
 * Feels shakes in a browser through the motion events of the window. Each reading whose total
 * acceleration is above the threshold calls the listener, so one long shake can call it several
 * times.
 */
import type { CapacitorShakePlugin } from '@capgo/capacitor-shake';

/** Metres per second squared, gravity left out. */
const SHAKE_FORCE = 20;

export const shake: Pick<CapacitorShakePlugin, 'addListener'> = {
  async addListener(_event, listener) {
    // The length of the vector counts, whatever its direction: 12, 16 and 0 give exactly 20, which
    // is not enough, while 12, 16 and 1 give about 20.02. Missing axes count as 0.
    const feel = ({ acceleration }: DeviceMotionEvent) => {
      if (
        acceleration &&
        Math.hypot(acceleration.x ?? 0, acceleration.y ?? 0, acceleration.z ?? 0) > SHAKE_FORCE
      ) {
        listener();
      }
    };
    addEventListener('devicemotion', feel);
    // Removal needs the very function that was added, hence the constant above.
    return { remove: async () => removeEventListener('devicemotion', feel) };
  },
};
