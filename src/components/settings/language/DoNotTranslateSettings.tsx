/*
 * Shows a searchable list of languages in which a ticked row means that texts in that language
 * aren't translated. The ticks follow the doNotTranslate setting at once, but the order of the
 * rows comes from a snapshot of the settings taken when the screen becomes active. The search
 * filters this fixed list and leaves the setting alone.
 */
import Vexel, {
  memo,
  useDeferredEffect,
  useMemo,
  usePreviousWhileEmpty,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { getActions, getGlobal, withGlobal } from '../../../global';
import { splitByPredicate } from '../../../shared/collections';
import type { SettingsScreens } from '../../../shared/enums';
import { findLanguages, listLanguages } from '../../common/helpers/translationLanguages';
import NothingFound from '../../common/NothingFound';
import type { ScreenProps } from '../../common/screens/screenTable';
import Checkbox from '../../ui/choices/Checkbox';
import SearchInput from '../../ui/fields/SearchInput';
import './DoNotTranslateSettings.scss';

type OwnProps = Pick<ScreenProps<SettingsScreens>, 'isActive'>;
type StateProps = { doNotTranslate: readonly string[] };

/** Languages that the client can't detect in a text. */
const UNKNOWN_LANGUAGES = new Set([
  ...['as', 'ay', 'bm', 'zh-CN', 'zh-TW', 'dv', 'ee', 'gn', 'ha', 'haw', 'iw', 'hmn', 'ig', 'rw', 'ln', 'lg'],
  ...['mi', 'ny', 'om', 'sm', 'sa', 'st', 'sn', 'xh', 'zu'],
]);

/** Selects the languages from which nothing is translated. */
const DoNotTranslateSettings = ({ isActive, doNotTranslate }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const [query, setQuery] = useState('');
  // The order is made once when the screen opens, so that rows don't move when they are selected.
  const languages = usePreviousWhileEmpty(
    useMemo(() => (isActive ? listInOrder(translate.code) : undefined), [isActive, translate]),
    true,
  );

  // The search text is dropped when the screen is left, so the next visit starts with the full
  // list.
  useDeferredEffect(() => {
    if (!isActive) setQuery('');
  }, [isActive]);

  // Taking the code out first prevents duplicates. With ['de', 'fr'], ticking 'de' again gives
  // ['fr', 'de'], and unticking it gives ['fr'].
  const toggle = useStableCallback((code: string, isExcluded: boolean) => {
    const others = doNotTranslate.filter((other) => other !== code);
    getActions().setSettingOption({ doNotTranslate: isExcluded ? [...others, code] : others });
  });

  // Until the screen has been active once, there is no list. The search then runs on an empty one,
  // and the check on languages below keeps the message about no results away.
  const found = findLanguages(languages ?? [], query);

  return (
    <div className="DoNotTranslateSettings">
      <SearchInput value={query} placeholder={translate('Search')} onChange={setQuery} />
      <div className="custom-scroll">
        <section>
          {found.map(({ code, name, ownName }) => (
            <Checkbox
              key={code}
              label={name}
              subLabel={ownName}
              checked={doNotTranslate.includes(code)}
              onCheck={(isChecked) => toggle(code, isChecked)}
            />
          ))}
          {languages && !found.length && <NothingFound />}
        </section>
      </div>
    </div>
  );
};

/** The language of the interface comes first, then the selected ones. */
function listInOrder(pageLanguage?: string) {
  // Read directly from the global state and not from props, so a later tick doesn't cause a new
  // order.
  const { language, doNotTranslate } = getGlobal().settings.byKey;
  const known = listLanguages(pageLanguage).filter(({ code }) => !UNKNOWN_LANGUAGES.has(code));
  // With de, en and pl known, 'en' as the interface language and 'pl' excluded, the result is en,
  // pl, de. The second split sees only the foreign languages, so the own one can't appear twice.
  const [own, foreign] = splitByPredicate(known, ({ code }) => code === language);
  return [...own, ...splitByPredicate(foreign, ({ code }) => doNotTranslate.includes(code)).flat()];
}

export default memo(
  withGlobal<OwnProps>(({ settings }): StateProps => ({ doNotTranslate: settings.byKey.doNotTranslate }))(
    DoNotTranslateSettings,
  ),
);
