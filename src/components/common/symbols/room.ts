import '../../../actions/stickers/recentSymbols';

export { default as StatusPickerMenu } from './StatusPickerMenu';
export { default as SymbolMenu } from './SymbolMenu';
