/*
 * Shows a block of code, at first as plain text and then with colours once the asynchronous
 * highlighting has finished. The syntax tree from colorCode is turned into nested spans, and the
 * result is kept together with the text it was made from. CodeOverlay, placed inside the pre
 * element, reports when word wrap is toggled, which changes the class here.
 */
import Vexel, { memo, usePromiseResult, useState, type VexelNode } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import { ApiMessageEntityTypes } from '../../../shared/constants';
import { getCodeLanguageName } from '../../../text/code/languageNames';
import { colorCode, type HighlightedCode } from '../../../workers/colorCode';
import CodeOverlay from './CodeOverlay';
import './CodeBlock.scss';

type OwnProps = {
  text: string;
  language?: string;
  noCopy?: boolean;
};

const CodeBlock = ({ text, language, noCopy }: OwnProps) => {
  // Must start with the same value as the state in CodeOverlay, which only reports later changes.
  const [isWordWrapped, setIsWordWrapped] = useState(true);
  // If highlighting fails, the code is shown without colours.
  const { result } = usePromiseResult(() => highlight(text, language), [text, language]);

  return (
    <div className="CodeBlock">
      {language && (
        <p className="code-title" data-ignore-on-paste>
          {getCodeLanguageName(language)}
        </p>
      )}
      <pre
        className={joinClassNames('code-block custom-scroll-x', !isWordWrapped && 'no-word-wrap')}
        data-entity-type={ApiMessageEntityTypes.Pre}
        data-language={language}
      >
        {result?.text === text ? result.content : text}
        <CodeOverlay text={text} className="code-overlay" noCopy={noCopy} onWordWrapToggle={setIsWordWrapped} />
      </pre>
    </div>
  );
};

async function highlight(text: string, language: string | undefined) {
  if (!language) return undefined;

  const tree = await colorCode(text, language);
  // The text goes along with the content so that rendering can tell whether the result still fits.
  // After an edit, the result for the old text is ignored and the plain new text appears.
  return tree && { text, content: <code className="hljs">{renderNodes(tree.children)}</code> };
}

/**
 * Calls itself for nested elements. Text nodes become strings, and nodes that are neither text nor
 * elements render nothing.
 */
function renderNodes(nodes: HighlightedCode['children']): VexelNode[] {
  return nodes.map((node) => {
    if (node.type === 'text') return node.value;
    if (node.type !== 'element') return undefined;

    const classNames = node.properties.className as string[];
    return <span className={classNames.join(' ')}>{renderNodes(node.children)}</span>;
  });
}

export default memo(CodeBlock);
