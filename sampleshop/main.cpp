/*
 * Reads the command line, opens the shop and then sleeps until a signal ends the process. The
 * order of the steps in main matters: the ending signals are blocked first, the numbers are
 * checked before a shop is made, and the settings are written once the shop has started. A failure
 * on the way is told on standard error and ends the process with a failure code.
 */
#include "sampleshop/sample_shop.h"

#include <QCommandLineParser>
#include <QGuiApplication>
#include <QSaveFile>
#include <csignal>
#include <iostream>

using sampleshop::SampleShop;

static void print(const QString &line)
{
    std::cout << line.toStdString() + '\n' << std::flush;
}

static int fail(const QString &reason)
{
    std::cerr << "sampleshop: " << reason.toStdString() << '\n';
    return EXIT_FAILURE;
}

// Nothing for text that is no whole number, for a negative one or for one above the limit: with
// 65535 as the limit, both "-1" and "65536" give nothing.
static std::optional<int> numberOf(const QString &text, int most)
{
    bool isNumber = false;
    const int number = text.toInt(&isNumber);
    return isNumber && number >= 0 && number <= most ? std::optional(number) : std::nullopt;
}

// QSaveFile replaces the target at commit, so a failed write leaves an older file as it was.
static bool writeWhole(const QString &path, const QByteArray &bytes)
{
    QSaveFile file(path);
    return file.open(QIODevice::WriteOnly) && file.write(bytes) == bytes.size() && file.commit();
}

// Blocked before any thread begins, so that they all leave these signals to the main one.
static sigset_t blockEndingSignals()
{
    sigset_t endings;
    sigemptyset(&endings);
    for (const int ending : { SIGINT, SIGTERM, SIGHUP })
        sigaddset(&endings, ending);
    pthread_sigmask(SIG_BLOCK, &endings, nullptr);
    return endings;
}

int main(int argc, char **argv)
{
    const sigset_t endings = blockEndingSignals();
    qputenv("QT_QPA_PLATFORM", "offscreen"); // Pictures need fonts, but no display.
    qunsetenv("QT_QPA_PLATFORMTHEME");
    const QGuiApplication application(argc, argv);

    QCommandLineParser options;
    options.setApplicationDescription("The sample shop: a server for the Velora client, on 127.0.0.1.");
    options.addHelpOption();
    options.addOptions({
        { "port", "Listen on this port (9180), or on a free one if it is taken.", "N", "9180" },
        { "pace", "A paid order moves on, and a question is answered, after so many seconds (60); 0 for never.",
            "SECONDS", "60" },
        { "web-login", "Customers log in on a web page, not on the client's own screen." },
        { "pop-ups", "The home page recommends a product now and then, in a pop-up." },
        { "settings", "Write the client's settings to this file as soon as the shop listens.", "FILE" },
    });
    options.process(application);
    const auto port = numberOf(options.value("port"), 65535);
    const auto pace = numberOf(options.value("pace"), sampleshop::Day);
    // Asks whether there is a number at all, not whether it is zero: 0 is a valid choice for both.
    if (!port || !pace)
        return fail(port ? "--pace takes a number of seconds, a day at most" : "--port takes a number up to 65535");

    SampleShop shop({ .port = *port, .pace = *pace, .print = print });
    shop.useWebLogin(options.isSet("web-login"));
    shop.offerPopUps(options.isSet("pop-ups"));
    if (!shop.start())
        return fail("can't listen on any port");
    if (*port != 0 && shop.port() != *port)
        print(QString("Port %1 is taken.").arg(*port));
    print("The sample shop is open at " + shop.address());
    if (options.isSet("settings") && !writeWhole(options.value("settings"), shop.settings()))
        return fail("can't write " + options.value("settings"));

    int ending = 0;
    // Works because the signals are blocked. Returning from here destroys the shop, then the
    // application.
    sigwait(&endings, &ending);
    return EXIT_SUCCESS;
}
