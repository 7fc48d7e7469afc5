/*
 * Shows small controls, of which two keep state: a counter that can grow or vanish, and a list
 * whose rows can be dragged into another order. The list separates the order at rest from the one
 * a drag would lead to, and only a drop turns the second into the first.
 */
import Button from '../../../../src/components/ui/Button';
import CounterBadge from '../../../../src/components/ui/counters/CounterBadge';
import FloatingActionButton from '../../../../src/components/ui/FloatingActionButton';
import Link from '../../../../src/components/ui/Link';
import DragSortItem from '../../../../src/components/ui/lists/DragSortItem';
import ShowMoreButton from '../../../../src/components/ui/ShowMoreButton';
import Vexel, { useState } from '../../../../src/framework';
import type { KitSection } from '../section';

const ignore = () => undefined;
/**
 * In pixels. It sets the height of a row, the distance between rows and the step of a drag, so the
 * three can't drift apart.
 */
const ROW_HEIGHT = 48;

const Counters = () => {
  // Starts at 9, so the first click shows the change to two digits. Zero gives the badge
  // `undefined` instead of the text "0".
  const [count, setCount] = useState(9);
  return (
    <div className="row">
      <CounterBadge text={count ? String(count) : undefined} />
      <div style="padding: 0.5rem; background: var(--color-chat-active)">
        <CounterBadge text="1.2K" isAlternateColor />
      </div>
      <Button fluid size="tiny" onClick={() => setCount((current) => current + 1)}>
        More
      </Button>
      <Button fluid size="tiny" color="gray" onClick={() => setCount(0)}>
        None
      </Button>
    </div>
  );
};

const SortedList = () => {
  const [names, setNames] = useState(['Family', 'Work', 'Garden']);
  // The order a drop would bring. It equals `names` until a drag begins.
  const [newNames, setNewNames] = useState(names);
  const [draggedName, setDraggedName] = useState<string>();

  function drag({ y }: { y: number }, name: string) {
    const others = names.filter((other) => other !== name);
    // `y` counts from the row's place in `names`, not from the last event. Dragging 'Family' by 60
    // gives 0 + round(1.25) = 1, so it lands between 'Work' and 'Garden'. Beyond either end, the
    // place stays within 0 and 2.
    const place = Math.min(Math.max(names.indexOf(name) + Math.round(y / ROW_HEIGHT), 0), others.length);
    // `toSpliced` returns a copy, so `names` stays the fixed base for the next event.
    setNewNames(others.toSpliced(place, 0, name));
    setDraggedName(name);
  }

  function drop() {
    setNames(newNames);
    setDraggedName(undefined);
  }

  // During a drag, the dragged row keeps its old `top`, while the others already move to their new
  // places.
  return (
    <div vexelFastList className="column" style={`position: relative; height: ${names.length * ROW_HEIGHT}px`}>
      {names.map((name) => (
        <DragSortItem
          key={name}
          id={name}
          style={`top: ${(name === draggedName ? names : newNames).indexOf(name) * ROW_HEIGHT}px`}
          onDrag={drag}
          onDragEnd={drop}
        >
          <div style={`height: ${ROW_HEIGHT}px; padding: 0.75rem`}>{name}</div>
        </DragSortItem>
      ))}
    </div>
  );
};

export default {
  title: 'Small controls',
  examples: {
    'Floating button': () => (
      <div className="column" style="position: relative; height: 6rem; overflow: hidden; border: 1px solid #888">
        <FloatingActionButton isShown ariaLabel="New chat" onClick={ignore}>
          <i className="icon icon-new-chat-filled" />
        </FloatingActionButton>
      </div>
    ),
    'More of a list': () => (
      <div className="column">
        <ShowMoreButton count={3} itemName="chat" onClick={ignore} />
        <ShowMoreButton count={1} itemName="chat" isLoading onClick={ignore} />
      </div>
    ),
    Links: () => (
      <p>
        A sentence with a <Link onClick={ignore}>quiet link</Link> and a{' '}
        <Link isPrimary onClick={ignore}>
          loud one
        </Link>
        .
      </p>
    ),
    Counters,
    'Rows to put in order': SortedList,
  },
} satisfies KitSection;
