/*
 * Loads the table of pictures and glyphs at the first lookup and answers from memory afterwards.
 * The constructor sends each line to addGlyphs or addPicture, and the lookups go through table().
 * If the file can't be read the table stays empty: find gives nullopt and glyphNamed 0.
 */
#include "artwork/table.h"

#include "artwork/artwork.h"

#include <QDir>
#include <QFile>
#include <QHash>

namespace artwork {

namespace {

// Read once and never changed, so all threads share it. Recipes stay text until they are painted.
struct Table {
    Table();
    void addGlyphs(const QString &line);
    void addPicture(const QString &line);

    QStringList names;
    QHash<QString, Recipe> recipes;
    QHash<QString, char32_t> glyphs;
};

Table::Table()
{
    // Starts from the running program, not the working directory: for "/opt/x/bin/app" it reads
    // "/opt/x/bin/../resources/art.tsv".
    const QDir programs = QFileInfo(QFile::symLinkTarget("/proc/self/exe")).dir();
    QFile file(programs.filePath("../resources/art.tsv"));
    if (!file.open(QIODevice::ReadOnly | QIODevice::Text)) {
        qWarning("There are no pictures: %s can't be read.", qUtf8Printable(file.fileName()));
        return;
    }
    file.readLine(); // The names of the columns.
    for (const QString &line : QString::fromUtf8(file.readAll()).split('\n', Qt::SkipEmptyParts)) {
        // Must be tested first, as other lines with '#' are skipped.
        if (line.startsWith("#glyphs"))
            addGlyphs(line);
        else if (!line.startsWith('#'))
            addPicture(line);
    }
}

void Table::addGlyphs(const QString &line)
{
    // The first word is the marker itself. Codes are hexadecimal; one that can't be read becomes
    // 0, the same as an unlisted glyph.
    for (const QString &entry : line.split(' ').mid(1))
        glyphs.insert(entry.section('=', 0, 0), entry.section('=', 1).toUInt(nullptr, 16));
}

void Table::addPicture(const QString &line)
{
    enum Column { Name, Size, Shows, Used, Layers };
    const QStringList columns = line.split('\t');
    // "100x60 stretch" gives the sides 100 and 60 and stretches. A side that is missing becomes 0.
    const QStringList size = columns.value(Size).split(' ');
    const QStringList sides = size.first().split('x');
    const QString name = columns[Name];
    // The later line replaces the recipe, while the name is listed twice.
    if (recipes.contains(name))
        qWarning("The picture \"%s\" stands twice in the table.", qUtf8Printable(name));
    names.append(name);
    recipes.insert(name,
        { columns.value(Layers), { sides.value(0).toDouble(), sides.value(1).toDouble() }, size.contains("stretch") });
}

const Table &table()
{
    // C++ lets one thread build it while others wait. It is never deleted, so it can still be used
    // while the program shuts down.
    static const auto *const table = new Table;
    return *table;
}

}

char32_t glyphNamed(const QString &name)
{
    return table().glyphs.value(name);
}

std::optional<Recipe> find(const QString &name)
{
    // Both endings have four characters, which are cut off.
    const bool hasEnding = name.endsWith(".png") || name.endsWith(".jpg");
    const auto found = table().recipes.find(hasEnding ? name.chopped(4) : name);
    return found == table().recipes.end() ? std::nullopt : std::optional(*found);
}

QStringList names()
{
    return table().names;
}

}
