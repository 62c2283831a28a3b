#pragma once

#include "ListSignature.h"
#include "Server.h"

#include <QObject>
#include <optional>

namespace service {

/// Stands in for the site of Node.js: a signed list of archives, with the one for this computer. It is
/// fetched when somebody first asks. Where that can't be done, clients are sent on to the site itself.
class NodeMirror : public QObject {
public:
    NodeMirror(Server& server, const Certificate& certificate, const QString& folder);

    /// The address of the keyring, and the fingerprint of the key that signs the list.
    QString keys() const;
    QString signer() const { return signature.fingerprint(); }

    /// Where the archive lies. Tests put a small one there; without a folder there is none.
    QString folder;

private:
    void answer(const QString& file, const Reply& reply);
    void fetch();
    /// Finds the archive.
    void look();
    void send(const QString& file, const Reply& reply) const;

    Server& server;
    const ListSignature signature;
    /// None while there is no archive.
    std::optional<QByteArray> list;
    /// For the list, which clients read first.
    std::vector<Reply> waiting;
};

} // namespace service
