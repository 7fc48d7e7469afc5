/*
 * Shows the languages from the global settings as radio buttons and stores the code of the chosen
 * one. Mounting asks for the list; a choice goes out as an action and returns through `withGlobal`
 * as the selected value, so no state is kept here.
 */
import Vexel, { memo, useMountEffect, useStableCallback } from '../../framework';
import { getActions, withGlobal } from '../../global';
import type { AppLanguage } from '../../shared/types';
import RadioGroup from '../ui/choices/RadioGroup';

type StateProps = { languages?: AppLanguage[]; language: string };

/**
 * Until the list has loaded, the default lets `map` run on an empty array.
 */
const LanguageSettings = ({ languages = [], language }: StateProps) => {
  useMountEffect(() => getActions().loadLanguages());
  const setLanguage = useStableCallback((langCode: string) => getActions().setSettingOption({ language: langCode }));

  return (
    <div className="custom-scroll">
      <section>
        <RadioGroup
          name="language"
          options={languages.map(({ langCode, nativeName, name }) => ({
            label: nativeName,
            subLabel: name,
            value: langCode,
          }))}
          selected={language}
          onChange={setLanguage}
        />
      </section>
    </div>
  );
};

export default memo(
  withGlobal(({ settings: { byKey } }): StateProps => ({ languages: byKey.languages, language: byKey.language }))(
    LanguageSettings,
  ),
);
