#pragma once

#include "services/trade/cart_info.h"

#include <QMap>

// The quantities that the customer has set in the cart, against those that the server has listed and is being told.
// An update names all products. It leaves out those of which the server may know better.
class CartQuantities {
public:
    struct Unsent {
        QStringList known; // What the server has said, and what it may have been told.
        QString set;
    };
    using UnsentById = QMap<QString, Unsent>;

    Records<CommonProduct> changedIn(const VLCartInfo &cart) const; // What an update has still to tell.
    void takeOver(const VLCartInfo &list, const VLCartInfo &former); // His quantities outlast a list without them.

    // From one cart to another, or to the same one later. If that one has more by then, it keeps them.
    UnsentById unsentIn(const VLCartInfo &cart) const;
    static void restore(const UnsentById &unsent, const VLCartInfo &list);

    // An update of the server, which has one end.
    Records<CommonProduct> beginUpdate(const Records<CommonProduct> &products); // Returns what it may name.
    void updateDidEnd();
    void doubtUpdate() { isUpdateDoubtful_ = true; } // Its answer was lost.
    void updateDidFail(const VLCartInfo &cart); // What it told goes back to what is listed.

    void doubt(const QStringList &ids) { doubtfulIds_ += ids; }
    void didAdd(const QStringList &ids, const VLCartInfo &cart); // By another way than the cart's.
    void trustList();
    void willRemove(const QStringList &ids) { removedIds_ += ids; }
    void didRemove(const VLCartInfo &cart); // What he had set for these has gone with them.
    void forgetRemovals() { removedIds_.clear(); }

    bool isListTrue() const; // As far as is known here.

private:
    bool isChanged(const CommonProduct &product) const;
    bool mayName(const CommonProduct &product) const;

    QMap<QString, QString> listed_; // By product: what the server has said …
    QMap<QString, QString> sent_; // … and what it is being told.
    QStringList raisedIds_; // Changed here, and then added to elsewhere: how many they are, only the next list tells.
    QStringList doubtfulIds_; // The server may have more of these than it has said …
    QStringList removedIds_; // … and none of these, or soon.
    bool isUpdateDoubtful_ = false;
};
