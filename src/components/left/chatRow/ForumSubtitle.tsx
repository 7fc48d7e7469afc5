/*
 * Renders two stacked lines for the row of a forum: up to three topics, and below them the
 * children. Topics are requested when the element comes into view, and until a topic is known the
 * first line says that it is loading. While the latest topic has unread messages, both lines take
 * presses and open its thread. In that state an effect also measures the lines and passes a common
 * width to the stylesheet through a custom property.
 */
import Vexel, {
  isMobileLayoutNow,
  type ObserveFn,
  queueMeasureTask,
  queueMutateTask,
  REM,
  useDeferredEffect,
  useImmediatePress,
  useMemo,
  usePerElementIntersectionObserver,
  usePersistentRef,
  useTranslateFunction,
  type VexelNode,
} from '../../../framework';
import { getActions } from '../../../global';
import { sortTopics } from '../../../global/helpers';
import { joinClassNames } from '../../../shared/classNames';
import type { AppChat, AppTopic } from '../../../shared/types';
import { renderText } from '../../common/helpers/renderText';
import TopicIcon from '../../common/topics/TopicIcon';
import './ForumSubtitle.scss';

type OwnProps = {
  chat: AppChat;
  observeIntersection?: ObserveFn;
  /** The text of the last message. */
  children: VexelNode;
};

/**
 * Includes the latest topic, so at most two others stand beside it.
 */
const SHOWN_TOPICS = 3;

/** The latest topics of a forum, and its last message below them. */
const ForumSubtitle = ({ chat, observeIntersection, children }: OwnProps) => {
  const { id: chatId, topics, listedTopicIds, lastMessage, isForumAsMessages } = chat;
  const translate = useTranslateFunction();
  const ref = usePersistentRef<HTMLDivElement>();

  usePerElementIntersectionObserver(
    ref,
    ({ isIntersecting }) => {
      if (isIntersecting) getActions().loadTopics({ chatId });
    },
    Boolean(listedTopicIds),
  );

  // The first entry drives the press and the widths, and the others are only displayed. Without
  // topics the array is empty, so latest is undefined.
  const [latest, ...others] = useMemo((): (AppTopic | undefined)[] => {
    return topics ? sortTopics(Object.values(topics), undefined, true).slice(0, SHOWN_TOPICS) : [];
  }, [topics]);

  // If the latest topic has unread messages, a press on it opens the topic directly.
  const isWayToTopic = Boolean(latest?.unreadCount && !isForumAsMessages);
  const { handleClick, handleMouseDown } = useImmediatePress(isWayToTopic ? openLatest : undefined);

  // Stopping the event keeps it from handlers further up, which would otherwise react to the same
  // press. The assertion on latest holds because this function is only passed on when isWayToTopic
  // is true, which needs a latest topic.
  function openLatest(event: MouseEvent) {
    event.stopPropagation();
    const place = { chatId, threadId: latest!.id };
    getActions().openThread({ ...place, shouldReplaceHistory: true, noForumTopicPanel: isMobileLayoutNow() });
  }

  // Both lines share one background. If their widths are almost equal, they
  // get the same width, because a small step would look like a mistake.
  useDeferredEffect(() => {
    if (!isWayToTopic) return;
    queueMeasureTask(() => {
      const lines = Array.from(ref.current?.querySelectorAll<HTMLElement>('.way-to-topic > *') ?? []);
      const widths = lines.map(({ offsetWidth }) => offsetWidth);
      // With a REM of 16, widths of 120 and 130 differ by 10, so both get 130px, while 120 and 180
      // give 0. If the second line has no element in it, the difference is NaN, the comparison is
      // false and the result is 0 too.
      const isStepSmall = Math.abs(widths[0] - widths[1]) < REM;
      const width = isStepSmall ? `${Math.max(...widths)}px` : '0';
      queueMutateTask(() => ref.current?.style.setProperty('--shared-width', width));
    });
  }, [isWayToTopic, latest?.title, lastMessage]);

  // Both lines get the same handlers, so a press on the last message opens the topic as well.
  const lineProps = {
    className: joinClassNames('line', isWayToTopic && 'way-to-topic'),
    onClick: handleClick,
    onMouseDown: handleMouseDown,
  };

  return (
    <div ref={ref} className="ForumSubtitle">
      <div className="topics">
        <div {...lineProps}>{latest ? renderTopic(latest) : <span>{translate('Loading')}</span>}</div>
        {others.map((topic) => topic && renderTopic(topic))}
      </div>
      <div {...lineProps}>{children}</div>
    </div>
  );

  function renderTopic(topic: AppTopic) {
    return (
      <span key={topic.id} className={joinClassNames('topic', topic.unreadCount > 0 && 'unread')} dir="auto">
        <TopicIcon topic={topic} observeIntersection={observeIntersection} />
        {renderText(topic.title)}
      </span>
    );
  }
};

export default ForumSubtitle;
