import { WordingService } from '../../core/settings/wording.service';
import { LinkKey } from '../../core/tables/link-key';
import { ESimStatusOptions } from '../../shell/confirmation-esim/e-sim-status-options';

/** Number of texts that take turns after the first one. */
const PROGRESS_TEXTS = 5;

/** Shows while the phone installs an eSIM: nothing can be done meanwhile but read what is going on. */
export function installationScreen(wording: WordingService): ESimStatusOptions {
  const { name: title, link } = wording.getWording(LinkKey.E_SIM_ACTIVATE_PROCESS);
  const following = Array.from(
    { length: PROGRESS_TEXTS },
    (_, index) => wording.findText(`${LinkKey.E_SIM_ACTIVATE_PROCESS}-${index + 1}`) ?? '',
  );
  return {
    isSpinner: true,
    title,
    arrayDescription: [link, ...following].filter(Boolean),
    textButtonSubmit: '',
    textButtonDecline: '',
  };
}

/** What the app says in a browser: it cannot install an eSIM, and trying again would not help. */
export function phoneNeeded(
  wording: WordingService,
): Pick<ESimStatusOptions, 'icon' | 'title' | 'description'> {
  return {
    icon: 'esim_hi_light',
    title: wording.getTranslation('e-sim.phone-needed'),
    description: wording.getTranslation('e-sim.by-letter'),
  };
}
