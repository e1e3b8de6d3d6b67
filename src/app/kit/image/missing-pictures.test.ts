/*
 * Fires `error` events by hand at pictures in the page and checks the change to the placeholder
 * and back.
 */
import { askForMissingPictures, replaceMissingPictures } from './missing-pictures';

describe('replaceMissingPictures', () => {
  // This event does not bubble, so the document hears it only while capturing.
  const fail = (picture: HTMLImageElement) => picture.dispatchEvent(new Event('error'));

  // Once is enough: the listener sits on the document and also serves pictures added later.
  beforeAll(() => replaceMissingPictures(document));

  it('shows a placeholder for a picture from a text, and tries nothing else when that fails, too', () => {
    document.body.innerHTML = '<p><img src="https://cdn.example.com/gone.png"></p>';
    const picture = document.querySelector('img')!;
    fail(picture);
    const placeholder = picture.src;
    expect(placeholder).toMatch(/^data:image/);
    const change = vi.spyOn(picture, 'src', 'set');
    fail(picture);
    expect(change).not.toHaveBeenCalled();
    askForMissingPictures(document);
    expect(picture.src).toBe('https://cdn.example.com/gone.png');
  });

  it('leaves the last word to who knows a better picture', () => {
    const picture = document.body.appendChild(new Image());
    // Runs after the capturing listener, so its address replaces the placeholder, and asking again
    // passes this picture by.
    picture.onerror = () => (picture.src = 'https://cdn.example.com/other.png');
    fail(picture);
    askForMissingPictures(document);
    expect(picture.src).toBe('https://cdn.example.com/other.png');
  });
});
