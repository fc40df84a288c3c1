#include "core/logs/log_file.h"

#include "base/files.h"

LogFile::LogFile(const QString &path, const Form &form)
    : path_(path)
    , form_(form)
    , contents_(Files::read(path))
{
}

bool LogFile::append(const QString &line)
{
    const std::scoped_lock lock(mutex_);
    const QByteArray longer = (contents_.isEmpty() ? form_.head : contents_) + line.toUtf8() + '\n';
    // No text has more characters than bytes, so they rarely need counting.
    if (longer.size() > form_.mostCharacters && QString::fromUtf8(longer).size() > form_.mostCharacters)
        return false;
    store(longer);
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
    store(rest.isEmpty() ? rest : form_.head + rest);
}

void LogFile::clear()
{
    const std::scoped_lock lock(mutex_);
    store({});
}

void LogFile::store(const QByteArray &contents)
{
    contents_ = contents;
    if (contents.isEmpty())
        Files::removeLater(path_);
    else
        Files::writeLater(path_, contents);
}
