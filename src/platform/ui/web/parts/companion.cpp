/*
 * Builds the JavaScript that runs in web pages. source() installs lasting listeners that report
 * through marked console lines; the other functions return short scripts that adjust the page or
 * ask it something. What must last between two scripts is kept on the page's window object: the
 * list offered last as `choose`, the fitting function with its switch, and the timer for slow
 * frames. Such scripts therefore have to run in the same world and in the top frame to find each
 * other's state.
 */
#include "ui/web/parts/companion.h"

namespace ui::web::Companion {

// `mark` lands inside a single-quoted JavaScript string, so it must hold neither a quote nor a
// backslash. For a list, disabled and hidden options are filtered out before the titles are
// reported, and `top.choose` keeps that same filtered array. A row counts in it, not in the page's
// list: with A, a disabled B, and C, row 1 is C. If no remaining option is selected, `selected` is
// -1. Setting top.choose throws in a frame of another site, and the return then comes before
// preventDefault(), so the engine's own list still opens.
QString source(const QString &mark)
{
    // The listeners before the test for the top window run in each frame, those after it only in
    // the top one. The focusout report waits for a timeout because the focus is nowhere while it
    // moves: reported at once, a step from one field to the next would look like the end of
    // editing. "document" is sent before "began", so that the receiver knows of the new document
    // first. The resource observer is buffered and thus also reports what finished before it was
    // installed.
    return QString(R"js((() => {
        const report = news => console.debug('%1' + news);

        const reportEditing = () => {
            const field = document.activeElement;
            if (!field?.matches('iframe, frame')) // A frame speaks for itself.
                report('editing ' + (field?.matches(':read-write') ? field.inputMode || field.type || 'text' : ''));
        };
        addEventListener('focusin', reportEditing, true);
        addEventListener('focusout', () => setTimeout(() => {
            if (document.hasFocus()) // Or another frame has it, and may have reported a field.
                reportEditing();
        }), true);
        addEventListener('click', reportEditing, true);
        addEventListener('blur', () => { // The keyboard has gone. A script sent now could come after the next tap.
            if (!document.hasFocus())
                document.activeElement?.blur();
        });
        addEventListener('resize', () => { // The keyboard has come.
            if (document.activeElement?.matches(':read-write'))
                document.activeElement.scrollIntoViewIfNeeded();
        });

        // The engine would drop a list down as a window of the desktop. That stays so only in a frame of another site,
        // which the answer could not reach.
        const offerChoices = event => {
            const list = event.target;
            if (!event.isTrusted || !list.matches?.('select:enabled') || list.multiple || list.size > 1)
                return;
            const options = [...list.options].filter(option => !option.disabled && !option.hidden);
            try {
                top.choose = row => {
                    if (options[row].selected)
                        return;
                    options[row].selected = true;
                    for (const type of ['input', 'change'])
                        list.dispatchEvent(new Event(type, { bubbles: true }));
                };
            } catch {
                return;
            }
            event.preventDefault();
            const selected = options.findIndex(option => option.selected);
            report('choices ' + JSON.stringify({ titles: options.map(option => option.label), selected }));
        };
        addEventListener('mousedown', offerChoices, true);
        addEventListener('keydown', event => [' ', 'Enter', 'ArrowDown'].includes(event.key) && offerChoices(event), true);

        // A new window is told only its address, so it would lose what the form posts.
        addEventListener('submit', ({ target: form }) => {
            if (form.getAttribute('target') === '_blank')
                form.setAttribute('target', '_top');
        }, true);

        if (window !== top)
            return;

        // Who leaves the page, and for where. A page without an origin gets no "navigate".
        report((origin === 'null' ? 'mute-document ' : 'document ') + location.href);
        addEventListener('beforeunload', () => report('departure'), true);
        navigation.addEventListener('navigate', event => {
            const { url, sameDocument } = event.destination;
            if (url.startsWith('about://')) { // The engine would show a blank page, without asking.
                event.preventDefault();
                report('unasked ' + url);
            } else if (!sameDocument) {
                report('destination ' + url);
            }
        });

        report('began ' + location.href);
        report('editing ');
        new PerformanceObserver(list => list.getEntries().forEach(() => report('resource')))
            .observe({ type: 'resource', buffered: true });
        document.addEventListener('readystatechange', () => {
            if (document.readyState === 'complete')
                setTimeout(report, 0, 'complete'); // After the page's own load handlers.
        });

        // The engine says nothing when a load turns out to be a jump inside the page.
        addEventListener('hashchange', () => {
            if (document.readyState === 'complete') {
                report('began ' + location.href);
                report('complete');
            }
        });
    })())js")
        .arg(mark);
}

// The first run in a page installs `fit` and its listeners; later runs only change the switch and
// fit again. A page without a viewport tag counts as 980 wide: in a window of 320 its zoom becomes
// 320 / 980, about 0.33. A tag without a number, such as width=device-width, yields no width and
// so no zoom. The style is touched only to shrink or to undo an earlier shrinking, which leaves a
// page's own zoom alone.
QString fitWidth(bool fits)
{
    return QString(R"js(
        window.fitsWidth = %1;
        if (!window.fit) {
            const DesktopWidth = 980;
            window.fit = () => {
                const viewport = document.querySelector('meta[name=viewport i]');
                const width = viewport ? /(?:^|[\s,;])width\s*=\s*(\d+)/.exec(viewport.content)?.[1] : DesktopWidth;
                const zoom = fitsWidth && width > innerWidth ? innerWidth / width : '';
                if (document.documentElement && (zoom || window.isShrunk))
                    document.documentElement.style.zoom = zoom;
                window.isShrunk = !!zoom;
            };
            addEventListener('DOMContentLoaded', fit);
            addEventListener('resize', fit);
            requestAnimationFrame(fit); // A slow page shows before it is complete.
        }
        if (document.readyState !== 'loading')
            fit();
    )js")
        .arg(fits ? "true" : "false");
}

// The engine has an opinion of its own, which knows nothing of net::reach().
QString online(bool isOnline)
{
    // The braces give `wasOnline` a scope of its own, so the script can run repeatedly in one
    // page. Without `configurable`, the second run could not redefine the property. The event is
    // sent only if the value really changes.
    return QString(R"js({
        const wasOnline = navigator.onLine;
        Object.defineProperty(navigator, 'onLine', { value: %1, configurable: true });
        if (wasOnline !== %1)
            dispatchEvent(new Event(%1 ? 'online' : 'offline'));
    })js")
        .arg(isOnline ? "true" : "false");
}

// `selector` stands between single quotes, so it may only use double ones. The centre decides: a
// box at 10, 20 of size 100 by 40 gives [60, 40], provided that the topmost element there is the
// match or lies inside it. Elements that are covered or scrolled out of view fail this test, and
// the next match is tried.
QString placeOf(const QString &selector)
{
    return QString(R"js(
        [...document.querySelectorAll('%1')].map(element => {
            const box = element.getBoundingClientRect();
            const place = [box.x + box.width / 2, box.y + box.height / 2];
            return box.width > 0 && element.contains(document.elementFromPoint(...place)) && place;
        }).find(Boolean) ?? ''
    )js")
        .arg(selector);
}

// Does nothing if no list has been offered in this page yet.
QString choose(int row)
{
    return QString("window.choose?.(%1)").arg(row);
}

QString visibleText()
{
    return "document.body?.innerText ?? ''";
}

// Until its page comes, a frame of any site is a blank one of ours.
QString stopFramesLater()
{
    // Each run starts the wait anew: after runs at 0 and 3 seconds, frames are stopped at 8. A
    // frame whose page has come from another site hides its contentDocument, so it doesn't compare
    // equal and is left alone.
    return R"js({
        const Patience = 5000;
        clearTimeout(window.framePatience);
        window.framePatience = setTimeout(() => {
            for (const frame of document.querySelectorAll('iframe[src], frame[src]'))
                if (frame.contentDocument?.URL === 'about:blank')
                    frame.contentWindow.stop();
        }, Patience);
    })js";
}

QString spareFrames()
{
    return "clearTimeout(window.framePatience)";
}

}
