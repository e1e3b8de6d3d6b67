import { lazyPlugin } from './lazy-plugin';

describe('lazyPlugin', () => {
  it('loads the plugin with the first call and hands the call on', async () => {
    // Like the phone's plugins, this one takes any name for an operation, "then" included.
    const plugin = new Proxy<Record<'echo', (value: string) => Promise<string>>>(Object.create(null), {
      get: (_, name) => (value: string) => Promise.resolve(`${String(name)} ${value}`),
    });
    const load = vi.fn(() => Promise.resolve({ Plugin: plugin }));
    const handle = await Promise.resolve(lazyPlugin(load, 'Plugin'));
    expect(load).not.toHaveBeenCalled();
    await expect(handle.echo('once')).resolves.toBe('echo once');
  });
});
