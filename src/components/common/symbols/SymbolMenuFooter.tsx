/*
 * Renders the toolbar below the pickers, with the tabs in the middle and the buttons that suit the
 * current tab around them. It keeps no state: the active tab comes from the menu, and each press
 * goes back through a callback. Text tabs get a button that deletes a symbol, while the other tabs
 * get a search if the owner supplies one.
 */
import Vexel, { memo, usePersistentRef, useTranslateFunction } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import IconButton, { type IconButtonProps } from '../../ui/IconButton';
import { useArrowGrid } from './picker/useArrowGrid';
import { MEDIA_TABS, SymbolMenuTab, TEXT_TABS } from './symbolMenuTabs';

type OwnProps = {
  activeTab: SymbolMenuTab;
  canSendPlainText: boolean;
  withMedia: boolean;
  onSwitchTab: (tab: SymbolMenuTab) => void;
  onRemoveSymbol: () => void;
  /** Opens the search for the current tab. */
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
  // Text tabs come before media tabs. If neither plain text nor media is allowed, the list is
  // empty and no tab button is shown.
  const tabs = [...(canSendPlainText ? TEXT_TABS : []), ...(withMedia ? MEDIA_TABS : [])];
  // This depends on the active tab alone, not on `canSendPlainText`. Until the menu has moved to
  // another tab, the delete button therefore stays even if text is no longer allowed.
  const isTextTab = TEXT_TABS.some(({ tab }) => tab === activeTab);

  return (
    <div
      ref={ref}
      className="SymbolMenu-footer"
      role="toolbar"
      dir={translate.isRtl ? 'rtl' : undefined}
      {...useArrowGrid(ref)}
    >
      <div>
        {onClose && <FooterButton icon="close" ariaLabel={translate('Close')} onClick={onClose} />}
        {!isTextTab && onSearch && (
          <FooterButton
            className="symbol-search-button"
            icon="search"
            ariaLabel={translate(activeTab === SymbolMenuTab.Stickers ? 'Search Stickers' : 'Search GIFs')}
            onClick={onSearch}
          />
        )}
      </div>
      <div>
        {tabs.map(({ tab, langKey, icon }) => (
          <FooterButton
            key={tab}
            className={joinClassNames('symbol-tab-button', tab === activeTab && 'activated')}
            icon={icon}
            ariaLabel={translate(langKey)}
            isPressed={tab === activeTab}
            onClick={() => onSwitchTab(tab)}
          />
        ))}
      </div>
      {isTextTab && (
        <FooterButton
          className="symbol-delete-button"
          icon="delete-left"
          ariaLabel={translate('Remove Symbol')}
          onClick={onRemoveSymbol}
        />
      )}
    </div>
  );
};

/**
 * The fixed props come after the spread, so a caller can't override them. The negative tab index
 * keeps the buttons out of the Tab order, which leaves moving between them to the toolbar's grid
 * handlers.
 */
const FooterButton = (props: IconButtonProps) => <IconButton {...props} faded size="tiny" tabIndex={-1} />;

export default memo(SymbolMenuFooter);
