import { type BundleModules, useBundleModule } from '../../app/hooks/useBundleModule';
import Vexel, { type Component } from '../../framework';
import Loading from '../ui/placeholders/Loading';
import type { RightContentProps } from './contents';

/** Few people ever need some of the contents, so those load when they open. */
export function lateContent<Room extends keyof BundleModules>(
  room: Room,
  name: keyof BundleModules[Room],
): Component<RightContentProps> {
  return function LateContent(props) {
    const Content = useBundleModule(room, name as never) as Component<RightContentProps> | undefined;
    return Content ? <Content {...props} /> : <Loading />;
  };
}
