/*
 * Shows what the app displays while something is on its way: progress rings, grey shapes for
 * pictures and texts, and rows of a list. Progress values are constants and clicks have no effect,
 * so the examples keep no state and look the same on each visit.
 */
import ListItemSkeleton from '../../../../src/components/ui/placeholders/ListItemSkeleton';
import ProgressSpinner from '../../../../src/components/ui/placeholders/ProgressSpinner';
import Skeleton from '../../../../src/components/ui/placeholders/Skeleton';
import Vexel from '../../../../src/framework';
import type { KitSection } from '../section';

/**
 * Makes a ring clickable without a result. The `noCross` ring goes without it, as that one is only
 * to look at.
 */
const ignore = () => undefined;

/**
 * `satisfies` checks the section's shape but keeps the exact names of its examples in the type.
 */
export default {
  title: 'Progress',
  examples: {
    'Rings of all sizes, to cancel, to stop, without a disc, only to look at': () => (
      <div className="row" style="padding: 1rem; background: linear-gradient(90deg, #7a9, #a79)">
        {(['s', 'm', 'l', 'xl'] as const).map((size) => (
          <ProgressSpinner size={size} progress={0.6} onClick={ignore} />
        ))}
        <ProgressSpinner square progress={0.3} onClick={ignore} />
        <ProgressSpinner transparent onClick={ignore} />
        <ProgressSpinner noCross progress={0.9} />
      </div>
    ),
    'Waiting for pictures and texts': () => (
      <div className="row">
        <Skeleton width={160} height={100} />
        <Skeleton width={160} height={100} variant="rounded-rect" animation="pulse" />
        <Skeleton width={100} height={100} variant="round" />
        <div style="width: 10rem">
          <Skeleton inline width={120} />
          <Skeleton inline width={80} />
        </div>
      </div>
    ),
    'Waiting for a list': () => (
      <div className="column" style="display: grid; gap: 1rem">
        <ListItemSkeleton />
        <ListItemSkeleton />
      </div>
    ),
  },
} satisfies KitSection;
