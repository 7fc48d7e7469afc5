import Vexel, {
  type ElementEvent,
  memo,
  queueMeasureTask,
  useMemo,
  usePersistentRef,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../framework';
import { withGlobal } from '../../global';
import { joinClassNames } from '../../shared/classNames';
import type { AppCountry } from '../../shared/types';
import { makeWordPrefixMatcher } from '../../shared/wordPrefixes';
import { buildFlagEmoji } from '../../text/emoji/flagEmoji';
import { renderText } from '../common/helpers/renderText';
import DropdownMenu, { type DropdownTriggerProps } from '../ui/menus/DropdownMenu';
import MenuItem from '../ui/menus/MenuItem';
import Spinner from '../ui/placeholders/Spinner';
import './CountryCodeInput.scss';

type OwnProps = {
  id: string;
  value?: AppCountry;
  isLoading?: boolean;
  onChange: (country: AppCountry) => void;
};
type StateProps = { phoneCodes: AppCountry[] };

// The form can scroll to the end of the menu once the menu has its full size.
const SCROLL_DELAY_MS = 200;

const CountryCodeInput = ({ id, value, isLoading, onChange, phoneCodes }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const inputRef = usePersistentRef<HTMLInputElement>();
  /** The typed text. Undefined while the field shows the chosen country. */
  const [filter, setFilter] = useState<string>();
  const isClosingRef = usePersistentRef(false);
  const isNewlyOpenRef = usePersistentRef(false);
  // The list has hundreds of flags, so it is only rendered after the first opening.
  const [hasBeenOpened, setHasBeenOpened] = useState(false);
  const countries = useMemo(() => filterCountryList(phoneCodes, filter), [phoneCodes, filter]);

  const menuId = `${id}-menu`;
  const label = translate('Login.SelectCountry.Title');
  const valueName = value ? getName(value) : '';

  const choose = useStableCallback((_event: unknown, country: AppCountry) => onChange(country));

  function showValueAgain() {
    isClosingRef.current = false;
    setFilter(undefined);
  }

  function renderTrigger({ onTrigger, onClose, isOpen }: DropdownTriggerProps) {
    function open() {
      if (isOpen) return;
      setHasBeenOpened(true);
      onTrigger();
      isNewlyOpenRef.current = true;
      setTimeout(() => queueMeasureTask(scrollFormToEnd), SCROLL_DELAY_MS);
    }

    function handleFocus() {
      // The focus returns to the field when the menu closes. That must not open the menu again.
      if (isClosingRef.current) return;
      open();
      inputRef.current!.select();
    }

    function handleClick() {
      open();
      // The click that opens the menu has moved the caret, so the
      // text is selected again. Later clicks may place the caret.
      if (isNewlyOpenRef.current) inputRef.current!.select();
      isNewlyOpenRef.current = false;
    }

    function handleInput({ currentTarget }: ElementEvent<HTMLInputElement>) {
      setFilter(currentTarget.value);
      open();
    }

    function handleKeyDown(event: ElementEvent<HTMLInputElement, KeyboardEvent>) {
      if (event.key === 'Backspace' && value && filter === undefined) {
        // Backspace deletes the whole name, because single letters of a country make no sense.
        event.preventDefault();
        setFilter('');
        open();
      } else if (event.key === 'Enter') {
        event.preventDefault();
        chooseFirst(event.currentTarget);
      }
    }

    /**
     * Chooses the first match. The user may type faster than the page renders,
     * so the query is read from the field, and the menu may not be open yet.
     */
    function chooseFirst(input: HTMLInputElement) {
      const query = input.value;
      const found = query && query !== valueName ? filterCountryList(phoneCodes, query).at(0) : undefined;
      if (found) onChange(found);
      if (isOpen) {
        onClose();
      } else if (found) {
        onClose();
        input.value = getName(found);
        showValueAgain();
      }
    }

    return (
      <div className={joinClassNames('input-group', value && 'touched')} dir={translate.isRtl ? 'rtl' : undefined}>
        <input
          ref={inputRef}
          className={joinClassNames('form-control', isOpen && 'focus')}
          type="text"
          role="combobox"
          aria-expanded={Boolean(isOpen)}
          aria-controls={menuId}
          // The field isn't part of the form. Otherwise browsers would ignore
          // Enter in the other field, since a form with two fields needs a button.
          form=""
          id={id}
          value={filter ?? valueName}
          autoComplete="off"
          onClick={handleClick}
          onFocus={handleFocus}
          onInput={handleInput}
          onKeyDown={handleKeyDown}
        />
        <label htmlFor={id}>{label}</label>
        {isLoading ? (
          <Spinner color="gray" />
        ) : (
          <i className={joinClassNames('css-icon-down', isOpen && 'open')} aria-hidden onClick={handleClick} />
        )}
      </div>
    );
  }

  return (
    <DropdownMenu
      className="CountryCodeInput"
      id={menuId}
      role="listbox"
      ariaLabel={label}
      trigger={renderTrigger}
      onClose={() => {
        isClosingRef.current = true;
      }}
      onHide={showValueAgain}
    >
      {hasBeenOpened &&
        countries.map((country) => (
          <MenuItem
            key={`${country.iso2}-${country.countryCode}`}
            className={country.iso2 === value?.iso2 ? 'selected' : undefined}
            isSelected={country.iso2 === value?.iso2}
            clickArg={country}
            onClick={choose}
          >
            <span className="country-flag">{renderText(buildFlagEmoji(country.iso2), ['hq_emoji'])}</span>
            <span className="country-name">{getName(country)}</span>
            <span className="country-code" dir="ltr">
              +{country.countryCode}
            </span>
          </MenuItem>
        ))}
      {!countries.length && (
        <MenuItem key="no-results" className="no-results" isSelected={false} disabled>
          {translate('lng_country_none')}
        </MenuItem>
      )}
    </DropdownMenu>
  );
};

function getName({ name, defaultName }: AppCountry) {
  return name ?? defaultName;
}

function scrollFormToEnd() {
  const form = document.getElementById('auth-phone-number-form');
  form?.scrollTo({ top: form.scrollHeight, behavior: 'smooth' });
}

/**
 * Finds countries by a word of their name, by a code like "GB", or by a calling
 * code like "+44". For "+1", Canada comes before countries with "+1264".
 */
function filterCountryList(countries: AppCountry[], query?: string) {
  if (!query) return countries;

  const isMatch = makeWordPrefixMatcher(query);
  const code = query.replace('+', '').trim().toUpperCase();
  return countries
    .filter(
      ({ defaultName, name, iso2, countryCode }) =>
        isMatch(defaultName) || (name && isMatch(name)) || isMatch(countryCode) || iso2 === code,
    )
    .sort((a, b) => Number(b.countryCode === code) - Number(a.countryCode === code));
}

export default memo(
  withGlobal<OwnProps>(({ countryList }): StateProps => ({ phoneCodes: countryList.phoneCodes }))(CountryCodeInput),
);
