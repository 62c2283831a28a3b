#pragma once

#include <QStringList>

/// The site that provides the Node.js for the agent tool, and the keys that may sign it. Read from the
/// environment once; Node's own site by default.
struct NodeSite {
    /// VYN_RUNTIME_HOST, `host` or `host:port`.
    QString host;
    /// VYN_RUNTIME_KEYS, the URL of a keyring with the signers' keys. The keyring needn't be trusted, because
    /// the fingerprints are checked.
    QString keys;
    /// The fingerprints of the primary keys that may sign: those of Node's releasers, and additional ones
    /// from VYN_RUNTIME_SIGNERS, separated by spaces.
    QStringList signers;

    static NodeSite& current();
};
