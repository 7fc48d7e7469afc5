/*
 * Shows the recommended folders, each with a button that adds it to the user's own. The
 * suggestions come from the global state, and mounting the component asks for a refresh of them.
 */
import Vexel, { memo, useMountEffect, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import type { AppChatFolder } from '../../../shared/types';
import { makeRefresher } from '../../common/helpers/makeRefresher';
import { renderText } from '../../common/helpers/renderText';
import Button from '../../ui/Button';
import ListItem from '../../ui/lists/ListItem';

type StateProps = { suggestions?: AppChatFolder[] };

/**
 * Created once for the module, so all mounts of the component share the same refresher.
 */
const refreshSuggestions = makeRefresher(() => getActions().loadRecommendedChatFolders());

const SuggestedFolders = ({ suggestions }: StateProps) => {
  const translate = useTranslateFunction();
  // The argument tells the refresher whether there are suggestions to show already. An empty list
  // counts as loaded, since only `undefined` gives false.
  useMountEffect(() => refreshSuggestions(Boolean(suggestions)));
  // Hides the heading as well, both before loading and when nothing is recommended.
  if (!suggestions?.length) return undefined;

  return (
    <section>
      <h4>{translate('FilterRecommended')}</h4>
      {suggestions.map((folder) => (
        <ListItem
          key={folder.id}
          className="folder"
          multiline
          isStatic
          rightElement={
            <Button
              pill
              fluid
              size="tiny"
              ariaLabel={`${translate('Add')}: ${folder.title}`}
              onClick={() => getActions().addChatFolder({ folder })}
            >
              {translate('Add')}
            </Button>
          }
        >
          <span className="title">{renderText(folder.title)}</span>
          <span className="subtitle">{folder.description}</span>
        </ListItem>
      ))}
    </section>
  );
};

export default memo(
  withGlobal(({ chatFolders }): StateProps => ({ suggestions: chatFolders.recommended }))(SuggestedFolders),
);
