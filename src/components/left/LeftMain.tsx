import Vexel, { memo, useStableCallback, useTranslateFunction } from '../../framework';
import { LeftColumnContent } from '../../shared/enums';
import Transition from '../ui/transitions/Transition';
import ContactList from './ContactList';
import ChatFolders from './folders/ChatFolders';
import LeftMainHeader from './header/LeftMainHeader';
import UpdateButton from './UpdateButton';
import './LeftMain.scss';

type OwnProps = {
  content: LeftColumnContent;
  /** Nothing lies over this screen. */
  isActive: boolean;
  contactsFilter: string;
  shouldSkipTransition?: boolean;
  onSearchQuery: (query: string) => void;
  onContentChange: (content: LeftColumnContent) => void;
  onReset: () => void;
};

const CONTENT_COUNT = LeftColumnContent.NewGroupStep2 + 1;

/** The chat list and what takes its place under the same header. */
const LeftMain = ({
  content,
  isActive,
  contactsFilter,
  shouldSkipTransition,
  onSearchQuery,
  onContentChange,
  onReset,
}: OwnProps) => {
  const { isRtl } = useTranslateFunction();
  const renderContent = useStableCallback((isShown: boolean, _isFrom: boolean, key: number) => {
    switch (key) {
      case LeftColumnContent.ChatList:
        return <ChatFolders isActive={isActive && isShown} onLeftColumnContentChange={onContentChange} />;
      case LeftColumnContent.Contacts:
        return <ContactList isActive={isShown} filter={contactsFilter} onReset={onReset} />;
      default:
        return undefined;
    }
  });

  return (
    <div id="LeftColumn-main" dir={isRtl ? 'rtl' : undefined}>
      <LeftMainHeader
        content={content}
        contactsFilter={contactsFilter}
        shouldSkipTransition={shouldSkipTransition}
        onSearchQuery={onSearchQuery}
        onContentChange={onContentChange}
        onReset={onReset}
      />
      <Transition
        name={shouldSkipTransition ? 'none' : 'zoomFade'}
        activeKey={content}
        renderCount={CONTENT_COUNT}
        shouldCleanup
        cleanupExceptionKey={LeftColumnContent.ChatList}
        shouldWrap
        wrapExceptionKey={LeftColumnContent.ChatList}
      >
        {renderContent}
      </Transition>
      <UpdateButton />
    </div>
  );
};

export default memo(LeftMain);
