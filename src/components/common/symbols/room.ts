import '../../../actions/stickers/recentSymbols';

export { default as SymbolMenu } from './SymbolMenu';
