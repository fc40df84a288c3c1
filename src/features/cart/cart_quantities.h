#pragma once

#include "services/trade/cart_info.h"

#include <QMap>

// The quantities that the customer has set in the cart, against those that the server has listed and is being told.
// An update names only what he has set, since the others may have been changed elsewhere.
class CartQuantities {
public:
    struct Unsent {
        QStringList known; // What the server has said, and what it may have been told.
        QString set;
    };
    using UnsentById = QMap<QString, Unsent>;

    // What an update has still to tell. What he has just typed is news, whatever the server seems to know.
    Records<CommonProduct> changedIn(const VLCartInfo &cart, const QString &typedId = {}) const;
    void takeOver(const VLCartInfo &list, const VLCartInfo &former); // His quantities outlast a list without them.

    // From one cart to another, or to the same one later. If that one has more by then, it keeps them.
    UnsentById unsentIn(const VLCartInfo &cart) const;
    static void restore(const UnsentById &unsent, const VLCartInfo &list);

    // An update of the server, which has one end.
    void beginUpdate(const Records<CommonProduct> &products);
    void updateDidEnd();
    void updateDidFail(const VLCartInfo &cart); // What it told goes back to what is listed.

    void didAdd(const QStringList &ids, const VLCartInfo &cart); // By another way than the cart's.
    void willRemove(const QStringList &ids) { removedIds_ += ids; }
    void didRemove(const VLCartInfo &cart); // What he had set for these has gone with them.
    void forgetRemovals() { removedIds_.clear(); }

    void doubtList() { isListDoubtful_ = true; } // The server may know better than it has said.
    void trustList();
    bool isListTrue() const { return !isListDoubtful_ && removedIds_.isEmpty(); }

private:
    QMap<QString, QString> listed_; // By product: what the server has said …
    QMap<QString, QString> sent_; // … and what it is being told.
    QStringList raisedIds_; // Changed here, and then added to elsewhere: how many they are, only the next list tells.
    QStringList removedIds_; // The server has none of these, or soon.
    bool isListDoubtful_ = false;
};
