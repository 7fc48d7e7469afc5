// Plain old script: this page is for browsers that can't read any other.
(function () {
  var link = document.getElementById('force-load');
  if (!link.addEventListener) {
    link.style.display = 'none';
    return;
  }
  link.addEventListener('click', function forceLoad(event) {
    event.preventDefault();
    window.localStorage.setItem('pv-ignore-compat', 'true');
    window.top.location.reload();
  });
})();
