/*
 * Shows a titled group of result rows, which can be folded to its first few. The full list of ids
 * stays with the parent; folding only cuts what is handed on to the rows.
 */
import Vexel, { memo, type ObserveFn, useState, useTranslateFunction, type VexelNode } from '../../../framework';
import Link from '../../ui/Link';
import SearchRows from './SearchRows';

type OwnProps = {
  title: string;
  ids: readonly string[];
  observe: ObserveFn;
  /** Only shows the first few results until the user expands the section. */
  isFoldable?: boolean;
  renderRow: (id: string) => VexelNode;
};

const FOLDED_COUNT = 5;

/** A heading with the results of one kind. */
const SearchSection = ({ title, ids, observe, isFoldable, renderRow }: OwnProps) => {
  const translate = useTranslateFunction();
  const [isFolded, setIsFolded] = useState(true);
  // Without results, the heading disappears too.
  if (!ids.length) return undefined;

  // The link only appears if it would reveal something: 5 ids are shown in full without it, while
  // 6 ids show five rows and the link.
  const canUnfold = isFoldable && ids.length > FOLDED_COUNT;
  return (
    <section className="SearchSection" aria-label={title}>
      <h3>
        {title}
        {canUnfold && (
          <Link onClick={() => setIsFolded(!isFolded)}>
            {translate(isFolded ? 'ChatList.Search.ShowMore' : 'ChatList.Search.ShowLess')}
          </Link>
        )}
      </h3>
      <SearchRows
        ids={canUnfold && isFolded ? ids.slice(0, FOLDED_COUNT) : ids}
        observe={observe}
        renderRow={renderRow}
      />
    </section>
  );
};

export default memo(SearchSection);
