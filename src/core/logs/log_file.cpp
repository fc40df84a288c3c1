/*
 * Holds a log in memory and mirrors each change to its file in the background. An uploader takes a
 * copy with contents(), sends it, and has removeSent() cut off just those bytes. After
 * construction, keepToSize() and store() run with the mutex held, so that memory and the queued
 * writes change in the same order.
 */
#include "core/logs/log_file.h"

#include "base/files.h"

LogFile::LogFile(const QString &path, const Form &form)
    : path_(path)
    , form_(form)
    , contents_(Files::read(path))
{
    if (!contents_.isEmpty() && !contents_.startsWith(form.head))
        store({});
    keepToSize();
}

bool LogFile::append(const QString &line)
{
    const std::scoped_lock lock(mutex_);
    const QByteArray added = (contents_.isEmpty() ? form_.head : QByteArray()) + line.toUtf8() + '\n';
    // No text has more characters than bytes, so they rarely need counting.
    if (contents_.size() + added.size() > form_.mostCharacters
        && QString::fromUtf8(contents_ + added).size() > form_.mostCharacters)
        return false;
    contents_ += added;
    Files::appendLater(path_, added);
    keepToSize();
    return true;
}

QByteArray LogFile::contents() const
{
    const std::scoped_lock lock(mutex_);
    return contents_;
}

void LogFile::removeSent(const QByteArray &sent)
{
    const std::scoped_lock lock(mutex_);
    if (sent.isEmpty() || !contents_.startsWith(sent))
        return;
    const QByteArray rest = contents_.mid(sent.size());
    // The sent bytes took the head with them, so the remaining lines need a new one.
    store(rest.isEmpty() ? rest : form_.head + rest);
}

void LogFile::clear()
{
    const std::scoped_lock lock(mutex_);
    store({});
}

void LogFile::keepToSize()
{
    if (contents_.size() <= form_.mostBytes)
        return;
    // The cut may fall inside a line, so everything up to the first line break goes too.
    const QByteArray newer = contents_.last(form_.mostBytes / 2);
    store(form_.head + newer.mid(newer.indexOf('\n') + 1));
}

void LogFile::store(const QByteArray &contents)
{
    contents_ = contents;
    if (contents.isEmpty())
        Files::removeLater(path_);
    else
        Files::writeLater(path_, contents);
}
