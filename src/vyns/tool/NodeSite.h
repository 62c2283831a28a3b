#pragma once

#include <QStringList>

/// Where the Node.js comes from that runs the agent tool, and whose signature counts there. Read from the
/// environment at start; Node's own site by default.
struct NodeSite {
    /// VYN_RUNTIME_HOST, `host` or `host:port`.
    QString host;
    /// VYN_RUNTIME_KEYS, the address of a keyring with the signers' keys. Whoever changes it gains nothing:
    /// what counts are the fingerprints.
    QString keys;
    /// Fingerprints of main keys: those of Node's releasers, and one more in VYN_RUNTIME_SIGNERS.
    QStringList signers;

    static NodeSite& current();
};
