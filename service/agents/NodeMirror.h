#pragma once

#include "ListSignature.h"
#include "Server.h"

#include <QObject>
#include <optional>

namespace service {

/// Replaces the download site of Node.js: it provides a signed list with the archive for this computer. The
/// archive is downloaded on the first request. If that fails, clients are redirected to the original site.
class NodeMirror : public QObject {
public:
    NodeMirror(Server& server, const Certificate& certificate, const QString& folder);

    /// The address of the keyring, and the fingerprint of the key that signs the list.
    QString keys() const;
    QString signer() const { return signature.fingerprint(); }

    /// The folder of the archive. Tests put a small one there. Without a folder, there is no archive.
    QString folder;

private:
    void answer(const QString& file, const Reply& reply);
    void fetch();
    /// Looks for an archive in the folder, and creates the list.
    void findArchive();
    void send(const QString& file, const Reply& reply) const;

    Server& server;
    const ListSignature signature;
    /// Empty until there is an archive.
    std::optional<QByteArray> list;
    /// Requests for the list that wait for the download. Clients load the list first.
    std::vector<Reply> waiting;
};

} // namespace service
