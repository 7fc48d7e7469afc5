// Leads old addresses of the web app to the present one. Runs before the app loads.
(function () {
  var OLD_PATH_PREFIX = '/z';
  var PATH_PREFIX = '/a';
  var OLD_HOSTS = ['webz.parlevox.example', 'weba.parlevox.example'];
  var HOME_URL = 'https://web.parlevox.example/';

  var location = window.location;
  if (location.protocol.indexOf('http') !== 0 || !/\.parlevox\.example$/.test(location.host)) return;

  if (location.pathname.indexOf(OLD_PATH_PREFIX + '/') === 0) {
    location.href = PATH_PREFIX + location.pathname.slice(OLD_PATH_PREFIX.length) + location.search + location.hash;
  } else if (OLD_HOSTS.indexOf(location.host) >= 0 && !window.localStorage.getItem('pv-global-state')) {
    location.href = HOME_URL;
  }
})();
