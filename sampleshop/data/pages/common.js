// What all pages of the shop share.

let patience = 15000; // Milliseconds.

function say(words) {
    const toast = document.querySelector('.toast');
    toast.firstChild.textContent = words;
    toast.animate({ visibility: ['visible', 'visible'] }, Math.max(2000, words.length * 200));
}

function isWaiting() {
    return !document.querySelector('.waiting').hidden;
}

// The shop's JSON reply to a GET, or to a POST of `body`. The page waits meanwhile. Without a reply it says so, and the
// result is null.
async function ask(address, body, unanswered = '网络连接失败，请稍后重试') {
    if (!navigator.onLine) {
        say('请检查您的设备是否已经联网');
        return null;
    }
    const waiting = document.querySelector('.waiting');
    const limit = new AbortController();
    const timer = setTimeout(() => limit.abort(), patience);
    waiting.hidden = false;
    try {
        return await (await fetch(address, { method: body ? 'POST' : 'GET', body, signal: limit.signal })).json();
    } catch {
        say(unanswered);
        return null;
    } finally {
        clearTimeout(timer);
        waiting.hidden = true;
    }
}
