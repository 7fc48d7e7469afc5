// Runs before everything else, also in browsers that can't read the rest: plain old script, and no build step.
(function () {
  // The page around this one could lay its own buttons over the chats. Not every host sends the header that forbids it.
  try {
    for (var frame = window; frame !== window.top; frame = frame.parent) String(frame.parent.location.href);
  } catch (error) {
    return;
  }

  var features = {
    Promise: typeof window.Promise !== 'undefined',
    WebSocket: typeof window.WebSocket !== 'undefined',
    WebCrypto: Boolean(window.crypto && window.crypto.subtle),
    'Object.fromEntries': typeof Object.fromEntries !== 'undefined',
    'Object.hasOwn': typeof Object.hasOwn !== 'undefined',
    'Array.at': typeof Array.prototype.at !== 'undefined',
    'Array.findLast': typeof Array.prototype.findLast !== 'undefined',
  };
  var isPassed = true;
  for (var name in features) if (!features[name]) isPassed = false;

  var isIgnored = false;
  try {
    isIgnored = Boolean(window.localStorage.getItem('pv-ignore-compat'));
  } catch (error) {
    // A closed storage holds no wish of the user, and nobody could stay signed in without it.
    if (isPassed) {
      replacePage(describe('Please, allow this site to store data (cookies) in your browser, and reload the page.'));
      return;
    }
  }
  if (isPassed || isIgnored) {
    window.isCompatTestPassed = true;
    window.showStartFailure = function () {
      document.body.innerHTML = describe(
        "The app can't start. Please, reload the page in a moment. If that doesn't help, update your browser.",
      );
    };
    // This event waits for the other scripts. They may be lost, or unreadable for this browser.
    window.addEventListener('load', function () {
      if (!window.hasClientLoaded) window.showStartFailure();
    });
    return;
  }

  console.warn('Compatibility test report:');
  for (var label in features) console.warn(label, features[label]);

  replacePage(
    '<iframe src="./unsupported.html" style="position: fixed; top: 0; left: 0; width: 100%; height: 100%; border: 0"></iframe>',
  );

  function describe(problem) {
    var style = 'max-width: 28rem; margin: 20vh auto; padding: 0 1rem; font-family: sans-serif; text-align: center';
    return '<main style="' + style + '"><h1>Parlevox Web</h1><p>' + problem + '</p></main>';
  }

  function replacePage(html) {
    window.addEventListener('DOMContentLoaded', function () {
      document.body.innerHTML = html;
    });
  }
})();
