import Vexel, { memo, usePersistentRef, useTranslateFunction } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import Button from '../../ui/Button';
import Icon from '../../ui/Icon';
import { useArrowGrid } from './picker/useArrowGrid';
import { MEDIA_TABS, SymbolMenuTab, TEXT_TABS } from './symbolMenuTabs';

type OwnProps = {
  activeTab: SymbolMenuTab;
  canSendPlainText: boolean;
  withMedia: boolean;
  onSwitchTab: (tab: SymbolMenuTab) => void;
  onRemoveSymbol: () => void;
  /** Opens the search for what the tab shows. */
  onSearch?: () => void;
  onClose?: () => void;
};

const SymbolMenuFooter = ({
  activeTab,
  canSendPlainText,
  withMedia,
  onSwitchTab,
  onRemoveSymbol,
  onSearch,
  onClose,
}: OwnProps) => {
  const translate = useTranslateFunction();
  const ref = usePersistentRef<HTMLDivElement>();
  const tabs = [...(canSendPlainText ? TEXT_TABS : []), ...(withMedia ? MEDIA_TABS : [])];
  const isTextTab = TEXT_TABS.some(({ tab }) => tab === activeTab);

  return (
    <div ref={ref} className="SymbolMenu-footer" role="toolbar" {...useArrowGrid(ref)}>
      {onClose && (
        <Button
          className="symbol-close-button"
          round
          faded
          size="tiny"
          color="translucent"
          ariaLabel={translate('Close')}
          tabIndex={-1}
          onClick={onClose}
        >
          <Icon name="close" />
        </Button>
      )}
      {!isTextTab && onSearch && (
        <Button
          className="symbol-search-button"
          round
          faded
          size="tiny"
          color="translucent"
          ariaLabel={activeTab === SymbolMenuTab.Stickers ? 'Search Stickers' : 'Search GIFs'}
          tabIndex={-1}
          onClick={onSearch}
        >
          <Icon name="search" />
        </Button>
      )}
      <div className="SymbolMenu-tabs">
        {tabs.map(({ tab, langKey, icon }) => (
          <Button
            key={tab}
            className={joinClassNames('symbol-tab-button', tab === activeTab && 'activated')}
            round
            faded
            size="tiny"
            color="translucent"
            ariaLabel={translate(langKey)}
            isPressed={tab === activeTab}
            tabIndex={-1}
            onClick={() => onSwitchTab(tab)}
          >
            <Icon name={icon} />
          </Button>
        ))}
      </div>
      {isTextTab && (
        <Button
          className="symbol-delete-button"
          round
          faded
          size="tiny"
          color="translucent"
          ariaLabel="Remove Symbol"
          tabIndex={-1}
          onClick={onRemoveSymbol}
        >
          <Icon name="delete-left" />
        </Button>
      )}
    </div>
  );
};

export default memo(SymbolMenuFooter);
