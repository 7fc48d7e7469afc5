/*
 * Shows the automatic download settings as a grid of checkboxes, one for each pair of media kind
 * and chat source, and a slider for the largest file size. Values come from the settings in the
 * global state, and each change goes back at once through setSettingOption, so there is no save
 * step.
 */
import Vexel, { memo, useStableCallback, useTranslateFunction } from '../../framework';
import { getActions, withGlobal } from '../../global';
import type { AutoLoadSettingName, UserSettings } from '../../global/types';
import { AUTO_LOAD_FILE_SIZES_MB } from '../../shared/constants';
import Checkbox from '../ui/choices/Checkbox';
import RangeSlider from '../ui/choices/RangeSlider';

type StateProps = { settings: UserSettings };

/**
 * The kind values are parts of setting names, so they can't be renamed freely. The const assertion
 * keeps them as literal types, which lets the names built below match AutoLoadSettingName.
 */
const KINDS = [
  { kind: 'Photo', titleLangKey: 'AutoDownloadPhotosTitle' },
  { kind: 'Video', titleLangKey: 'AutoDownloadVideosTitle' },
  { kind: 'File', titleLangKey: 'AutoDownloadFilesTitle' },
] as const;
const SOURCES = [
  { source: 'FromContacts', labelLangKey: 'AutoDownloadSettings.Contacts' },
  { source: 'InPrivateChats', labelLangKey: 'AutoDownloadSettings.PrivateChats' },
  { source: 'InGroups', labelLangKey: 'AutoDownloadSettings.GroupChats' },
  { source: 'InChannels', labelLangKey: 'AutoDownloadSettings.Channels' },
] as const;

/**
 * A position in AUTO_LOAD_FILE_SIZES_MB, not a size in megabytes.
 */
const DEFAULT_SIZE_INDEX = 2;

/** Settings for which media is downloaded automatically. */
const DataSettings = ({ settings }: StateProps) => {
  const translate = useTranslateFunction();
  // The result is -1 if the stored size isn't in the list. The slider then stands at the default
  // position, but the setting itself stays as it is until the user moves the slider.
  const sizeIndex = AUTO_LOAD_FILE_SIZES_MB.indexOf(settings.autoLoadFileMaxSizeMb);

  // The slider counts positions from 0 to the length of the list minus 1, while the setting stores
  // megabytes, so the index is translated here.
  const setSize = useStableCallback((index: number) =>
    getActions().setSettingOption({ autoLoadFileMaxSizeMb: AUTO_LOAD_FILE_SIZES_MB[index] }),
  );

  return (
    <div className="custom-scroll">
      {KINDS.map(({ kind, titleLangKey }) => (
        <section key={kind} aria-label={translate(titleLangKey)}>
          <h4>{translate(titleLangKey)}</h4>
          {SOURCES.map(({ source, labelLangKey }) => {
            // For example, "Photo" and "InGroups" give canAutoLoadPhotoInGroups. The name serves
            // both to read the checkbox state and to write it.
            const name: AutoLoadSettingName = `canAutoLoad${kind}${source}`;
            return (
              <Checkbox
                key={source}
                label={translate(labelLangKey)}
                checked={settings[name]}
                onCheck={(isOn) => getActions().setSettingOption({ [name]: isOn })}
              />
            );
          })}
          {kind === 'File' && (
            <RangeSlider
              label={translate('AutoDownloadMaxFileSize')}
              max={AUTO_LOAD_FILE_SIZES_MB.length - 1}
              value={sizeIndex === -1 ? DEFAULT_SIZE_INDEX : sizeIndex}
              renderValue={(index) =>
                translate('AutodownloadSizeLimitUpTo', translate('FileSize.MB', AUTO_LOAD_FILE_SIZES_MB[index]))
              }
              onChange={setSize}
            />
          )}
        </section>
      ))}
    </div>
  );
};

export default memo(withGlobal(({ settings }): StateProps => ({ settings: settings.byKey }))(DataSettings));
