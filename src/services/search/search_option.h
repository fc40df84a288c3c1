#pragma once

#include <QStringList>

// The words that the customer has searched for. They survive a restart.
namespace SearchOption {

QStringList searchOptions(); // The oldest first.
void SaveSearchOption(const QString &keyword); // A known one moves to the end. The latest 50 are kept.
void clearSearchOptions();

}
