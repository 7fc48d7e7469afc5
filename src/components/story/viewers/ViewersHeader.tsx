/*
 * Renders the controls above a story's viewer list: a switch between all viewers and contacts, a
 * sort menu and a search field. Each control has its own threshold in the story's view or reaction
 * count, and nothing is rendered if none is passed. The component keeps no state: the current
 * choice comes in through `filter`, and each control reports its new value through `onChange`, so
 * the display changes only once the parent passes an updated filter.
 */
import Vexel, { memo, useTranslateFunction } from '../../../framework';
import {
  STORY_VIEWERS_CONTACTS_FILTER_MIN,
  STORY_VIEWERS_SEARCH_MIN,
  STORY_VIEWERS_SORT_MIN_REACTIONS,
} from '../../../shared/constants';
import type { AppFullStory } from '../../../shared/types';
import Button from '../../ui/Button';
import SearchInput from '../../ui/fields/SearchInput';
import Icon from '../../ui/Icon';
import DropdownMenu, { type DropdownTriggerProps } from '../../ui/menus/DropdownMenu';
import MenuItem from '../../ui/menus/MenuItem';
import './ViewersHeader.scss';

/**
 * With `areReactionsFirst` off, the list is in order of time.
 */
export type ViewersFilter = { areJustContacts: boolean; areReactionsFirst: boolean; query: string };

type OwnProps = {
  story: AppFullStory;
  filter: ViewersFilter;
  /**
   * Receives just the field that changed, such as `{ query: 'an' }`, so the parent must merge it
   * into the filter it holds.
   */
  onChange: (changes: Partial<ViewersFilter>) => void;
};

/** The search and the filters of the list of viewers. They are left out if there are only a few viewers. */
const ViewersHeader = ({ story, filter, onChange }: OwnProps) => {
  const translate = useTranslateFunction();
  const { areJustContacts, areReactionsFirst, query } = filter;

  // A story without `views`, or without one of the counts, is treated as having 0.
  const { viewsCount = 0, reactionsCount = 0 } = story.views ?? {};
  // The comparison is strict, so a count equal to the minimum doesn't offer the control yet. The
  // contacts switch also needs a public story.
  const isFilterOffered = Boolean(story.isPublic && viewsCount > STORY_VIEWERS_CONTACTS_FILTER_MIN);
  const isSortingOffered = reactionsCount > STORY_VIEWERS_SORT_MIN_REACTIONS;
  const isSearchOffered = viewsCount > STORY_VIEWERS_SEARCH_MIN;

  // `DropdownMenu` passes in the open state and the handler. The first icon shows the order in
  // use, so it changes with the filter.
  const renderSortButton = ({ onTrigger, isOpen }: DropdownTriggerProps) => (
    <Button
      size="tiny"
      color="translucent"
      pill
      fluid
      className="sort-button"
      ariaLabel={translate('SortBy')}
      hasPopup
      isExpanded={isOpen}
      onClick={onTrigger}
    >
      <Icon name={areReactionsFirst ? 'heart-outline' : 'recent'} />
      <Icon name="down" />
    </Button>
  );

  // `areContacts` is the value this button stands for. With `areJustContacts` true, the Contacts
  // button compares true with true and is chosen, while AllViewers compares false with true and is
  // not.
  function renderFilter(langKey: string, areContacts: boolean) {
    const isChosen = areContacts === areJustContacts;
    return (
      <Button
        size="tiny"
        color="translucent"
        pill
        className={isChosen ? 'chosen' : undefined}
        isPressed={isChosen}
        onClick={() => onChange({ areJustContacts: areContacts })}
      >
        {translate(langKey)}
      </Button>
    );
  }

  function renderSorting(langKey: string, icon: 'heart-outline' | 'recent', areFirst: boolean) {
    return (
      <MenuItem icon={icon} onClick={() => onChange({ areReactionsFirst: areFirst })}>
        {translate(langKey)}
        {areFirst === areReactionsFirst && <Icon name="check" className="chosen-mark" />}
      </MenuItem>
    );
  }

  // This return must stay below the hook call at the top, so that the same hooks run on each
  // render.
  if (!isFilterOffered && !isSortingOffered && !isSearchOffered) return undefined;
  return (
    <div className="ViewersHeader">
      {(isFilterOffered || isSortingOffered) && (
        <div className="viewers-tools">
          {isFilterOffered && (
            <div className="viewers-filter">
              {renderFilter('AllViewers', false)}
              {renderFilter('Contacts', true)}
            </div>
          )}
          {isSortingOffered && (
            <DropdownMenu trigger={renderSortButton} positionX={translate.isRtl ? 'left' : 'right'}>
              {renderSorting('SortByReactions', 'heart-outline', true)}
              {renderSorting('SortByTime', 'recent', false)}
            </DropdownMenu>
          )}
        </div>
      )}
      {isSearchOffered && (
        <SearchInput
          value={query}
          parentContainerClassName="viewers"
          onChange={(newQuery) => onChange({ query: newQuery })}
          onReset={() => onChange({ query: '' })}
        />
      )}
    </div>
  );
};

export default memo(ViewersHeader);
