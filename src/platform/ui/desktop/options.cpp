/*
 * Turns the command line into an Options value, and writes the help text from the same table that
 * feeds the parser. Nothing is carried out here and nothing is printed: a mistake ends up as a
 * sentence in Options::problem, which the caller must look at before it uses the rest. Options
 * with a fixed set of words go through choose(), and what is to be opened or shown goes through
 * readArrival(). The push file is read while parsing, so a bad one is found before the program
 * starts.
 */
#include "ui/desktop/options.h"

#include "base/files.h"

#include <QCommandLineParser>

namespace ui::desktop {
namespace {

// An empty value name makes an option a plain switch; with a name, the parser demands a value
// after it. A new row shows up in the help by itself, but parse() must still read it.
constexpr struct {
    const char *name;
    const char *value;
    const char *meaning;
} KnownOptions[] = {
    { "home", "DIR", "Keep all files and settings in this folder" },
    { "screen", "SIZE", "320x568 (the default) or 320x480" },
    { "zoom", "FACTOR", "1, 1.5 or 2; the default is the largest that fits the desktop" },
    { "network", "KIND", "wifi, mobile or none, whatever the desktop has" },
    { "config", "FILE", "Lay this JSON file over the configuration; may be given several times" },
    { "open", "ADDRESS", "Open this link, in the running program if there is one" },
    { "from", "APP", "The name of the app that sends the link" },
    { "push", "FILE", "Receive the push message in this JSON file, likewise" },
    { "show", "NAME", "Show this screen, which nothing else opens, likewise" },
    { "outlast", "", "If the program runs already, end only with it, unless it uses another server" },
    { "verbose", "", "Print debug lines" },
    { "help", "", "Show this text" },
};

template <class T>
using Choices = QList<std::pair<QString, T>>;

// Empty both when the option is absent and when its word is unknown; only the latter sets the
// problem. An earlier problem is left alone unless this option has one too, so the last one found
// is reported.
template <class T>
std::optional<T> choose(
    const QCommandLineParser &parser, const QString &name, const Choices<T> &choices, QString &problem)
{
    if (!parser.isSet(name))
        return {};
    QStringList words;
    for (const auto &[word, choice] : choices) {
        if (word == parser.value(name))
            return choice;
        words += word;
    }
    // The last word is taken off to stand after "or": --zoom 3 gives "--zoom takes 1, 1.5 or 2,
    // not '3'." All four texts go into one arg() call, so a "%1" typed by the user isn't replaced
    // in turn.
    const QString last = words.takeLast();
    problem = QString("--%1 takes %2 or %3, not '%4'.").arg(name, words.join(", "), last, parser.value(name));
    return {};
}

Arrival readArrival(const QCommandLineParser &parser, QString &problem)
{
    Arrival arrival { parser.value("open"), parser.value("from"), {}, parser.value("show") };
    if (parser.isSet("from") && arrival.link.isEmpty())
        problem = "--from names the sender of a link, so it needs --open.";
    if (parser.isSet("push")) {
        arrival.push = readPush(parser.value("push"));
        if (!arrival.push)
            problem
                = QString("--push needs a file with a JSON dictionary, and '%1' is none.").arg(parser.value("push"));
    }
    return arrival;
}

}

Options Options::parse(const QStringList &arguments)
{
    QCommandLineParser parser;
    for (const auto &[name, value, meaning] : KnownOptions)
        parser.addOption({ name, meaning, value });
    // parse(), unlike process(), neither prints nor exits, and so leaves the message and the exit
    // status to the caller.
    if (!parser.parse(arguments))
        return { .problem = parser.errorText() };
    if (const QStringList rest = parser.positionalArguments(); !rest.isEmpty())
        return { .problem = QString("'%1' is no option.").arg(rest.first()) };

    Options options;
    options.wantsHelp = parser.isSet("help");
    options.isVerbose = parser.isSet("verbose");
    options.outlasts = parser.isSet("outlast");
    options.home = parser.value("home");
    if (parser.isSet("home") && options.home.isEmpty())
        options.problem = "--home needs the name of a folder.";
    options.configurations = parser.values("config");
    options.screen = choose<QSizeF>(
        parser, "screen", { { "320x568", { 320, 568 } }, { "320x480", { 320, 480 } } }, options.problem);
    options.zoom = choose<double>(parser, "zoom", { { "1", 1 }, { "1.5", 1.5 }, { "2", 2 } }, options.problem);
    options.network = choose<net::Reach>(parser, "network",
        { { "wifi", net::Reach::Wifi }, { "mobile", net::Reach::Mobile }, { "none", net::Reach::None } },
        options.problem);
    options.arrival = readArrival(parser, options.problem);
    return options;
}

QString Options::help(const QString &program)
{
    QString text = QString("Usage: %1 [options]\n\n").arg(program);
    // Names and values are padded to a column of 20: "  --home DIR" has 12 characters and gets 8
    // spaces. The longest now has 16; one of 20 or more would run into its meaning.
    for (const auto &[name, value, meaning] : KnownOptions)
        text += QString("  --%1 %2").arg(name, value).leftJustified(20) + meaning + "\n";
    return text + "\nIn the window, F1 opens the device menu and F5 shakes the phone.\n";
}

Value readPush(const QString &path)
{
    const Value payload = Value::fromJson(Files::read(path));
    return payload.isDictionary() ? payload : Value();
}

}
