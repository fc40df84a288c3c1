#include "ui/web/parts/companion.h"

namespace ui::web::Companion {

QString source(const QString &mark)
{
    return QString(R"js((() => {
        const report = news => console.debug('%1' + news);

        const reportEditing = () => {
            const field = document.activeElement;
            // A frame speaks for itself, and a drop-down list would close if the keyboard left.
            if (!field?.matches('iframe, frame, select'))
                report('editing ' + Number(!!field?.matches(':read-write')));
        };
        addEventListener('focusin', reportEditing, true);
        addEventListener('focusout', () => setTimeout(reportEditing), true);
        addEventListener('click', reportEditing, true);
        addEventListener('resize', () => { // The keyboard has come.
            if (document.activeElement?.matches(':read-write'))
                document.activeElement.scrollIntoViewIfNeeded();
        });

        // A new window is told only its address, so it would lose what the form posts.
        addEventListener('submit', ({ target: form }) => {
            if (form.getAttribute('target') === '_blank')
                form.setAttribute('target', '_top');
        }, true);

        if (window !== top)
            return;
        report('began ' + location.href);
        report('editing 0');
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

QString visibleText()
{
    return "document.body?.innerText ?? ''";
}

}
