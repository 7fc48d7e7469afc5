let input: HTMLInputElement | undefined;

/** Lets the user choose files; `accept` takes what the attribute of a file input takes. */
export function openFileDialog(accept = '*', onChange: (event: Event) => void, isSingle = false) {
  if (!input) {
    input = document.createElement('input');
    input.type = 'file';
  }

  // Emptying the value must not call the handler of the last dialog.
  input.onchange = null;
  input.value = '';
  input.accept = accept;
  input.multiple = !isSingle;
  input.onchange = onChange;
  input.click();
}
