import Vexel, { memo, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectGifSearch, selectStickerSearch } from '../../../global/selectors';
import SearchInput from '../../ui/fields/SearchInput';
import type { RightContentProps } from '../contents';

type StateProps = { query?: string };

export const StickerSearchField = memo(
  withGlobal<RightContentProps>((global): StateProps => ({ query: selectStickerSearch(global)?.query }))(
    ({ isActive, query }: RightContentProps & StateProps) => (
      <SearchInput
        value={query}
        placeholder={useTranslateFunction()('SearchStickersHint')}
        autoFocusSearch={isActive}
        onChange={(value) => getActions().setStickerSearchQuery({ query: value })}
      />
    ),
  ),
);

export const GifSearchField = memo(
  withGlobal<RightContentProps>((global): StateProps => ({ query: selectGifSearch(global)?.query }))(
    ({ isActive, query }: RightContentProps & StateProps) => (
      <SearchInput
        value={query}
        placeholder={useTranslateFunction()('SearchGifsTitle')}
        autoFocusSearch={isActive}
        onChange={(value) => getActions().setGifSearchQuery({ query: value })}
      />
    ),
  ),
);
