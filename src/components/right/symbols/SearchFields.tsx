/*
 * Builds the search fields for stickers and GIFs with one factory. Each field reads its query
 * through the given selector and passes every change to the given setter, which calls an action,
 * so the text lives in the global state.
 */
import Vexel, { memo, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectGifSearch, selectStickerSearch } from '../../../global/selectors';
import type { GlobalState } from '../../../global/types';
import SearchInput from '../../ui/fields/SearchInput';
import type { RightContentProps } from '../contents';

type StateProps = { query?: string };

/**
 * Call this at module level, not during a render: each call creates a new component type, and a
 * new type would remount the input and lose its focus.
 */
function makeSearchField(
  selectSearch: (global: GlobalState) => StateProps | undefined,
  placeholder: string,
  setQuery: (query: string) => void,
) {
  return memo(
    withGlobal<RightContentProps>(
      (global): StateProps => ({ query: selectSearch(global)?.query }),
      // While the column closes, it keeps its content.
      (global) => selectSearch(global)?.query !== undefined,
    )(({ isActive, query }: RightContentProps & StateProps) => (
      <SearchInput
        value={query}
        placeholder={useTranslateFunction()(placeholder)}
        autoFocusSearch={isActive}
        onChange={setQuery}
      />
    )),
  );
}

export const StickerSearchField = makeSearchField(selectStickerSearch, 'SearchStickersHint', (query) =>
  getActions().setStickerSearchQuery({ query }),
);

export const GifSearchField = makeSearchField(selectGifSearch, 'SearchGifsTitle', (query) =>
  getActions().setGifSearchQuery({ query }),
);
