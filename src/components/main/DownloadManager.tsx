/*
 * Renders nothing. It subscribes to the tab's downloads, grouped by chat, and passes them to
 * followActiveDownloads after a render in which that object has changed. The effect returns
 * whatever that function returns.
 */
import { memo, useDeferredEffect } from '../../framework';
import { withGlobal } from '../../global';
import { selectTabRecord } from '../../global/selectors';
import type { TabState } from '../../global/types';
import { followActiveDownloads } from './messageDownloads';

type StateProps = { downloads: TabState['activeDownloads']['byChatId'] };

/** Saves the media of the messages in the list of downloads. */
const DownloadManager = ({ downloads }: StateProps) => {
  useDeferredEffect(() => followActiveDownloads(downloads), [downloads]);
  return undefined;
};

export default memo(
  withGlobal((global): StateProps => ({ downloads: selectTabRecord(global).activeDownloads.byChatId }))(
    DownloadManager,
  ),
);
