/** The injector and promises look for these on every object. They are no operations of a plugin. */
const notOperations = new Set<PropertyKey>(['then', 'ngOnDestroy']);

/** A plugin whose code is loaded when one of its operations is first called, so that the first screen doesn't wait for it. */
export function lazyPlugin<Module, Name extends keyof Module>(
  load: () => Promise<Module>,
  name: Name,
): Module[Name] {
  return new Proxy<Module[Name] & object>(Object.create(null), {
    get: (_, operation) =>
      notOperations.has(operation)
        ? undefined
        : async (...values: unknown[]) => {
            // returned from here, the plugin would be taken for a promise, as it answers to "then" too
            const plugin = Object((await load())[name]);
            return plugin[operation](...values);
          },
  });
}

/** For plugins that would call themselves without end where their native part is missing: here their calls fail. */
export function guardedPlugin<Module, Name extends keyof Module>(
  isThere: boolean,
  load: () => Promise<Module>,
  name: Name,
): Module[Name] {
  return lazyPlugin(() => (isThere ? load() : Promise.reject(new Error(`No ${String(name)} here`))), name);
}

/** A plugin of the phone by its native name; `inBrowser` answers where there is no phone. */
export function nativePlugin<Plugin extends object>(
  name: string,
  inBrowser: () => Partial<Plugin> | Promise<Partial<Plugin>>,
): Plugin {
  const register = async () => {
    const { registerPlugin } = await import('@capacitor/core');
    return { plugin: registerPlugin<Plugin>(name, { web: inBrowser }) };
  };
  let registered: ReturnType<typeof register> | undefined;
  return lazyPlugin(() => (registered ??= register()), 'plugin');
}
