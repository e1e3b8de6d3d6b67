/** A plugin whose code is loaded when one of its operations is first called, so that the first screen doesn't wait for it. */
export function lazyPlugin<M, Name extends keyof M, Operation extends keyof M[Name]>(
  load: () => Promise<M>,
  name: Name,
  ...operations: Operation[]
): Pick<M[Name], Operation> {
  const handle: Pick<M[Name], Operation> = Object.create(null);
  for (const operation of operations) {
    Reflect.set(handle, operation, async (...values: unknown[]) => {
      // The plugin itself must not leave an async function: it answers to "then" as well.
      const plugin = Object((await load())[name]);
      return plugin[operation](...values);
    });
  }
  return handle;
}
