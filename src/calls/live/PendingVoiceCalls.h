#pragma once

#include "Answer.h"
#include "Endpoint.h"
#include "Log.h"
#include "PendingVoiceCall.h"
#include "Session.h"

/// Completes the account's sessions with agents: the service hears that they are over, and what was said.
/// What an earlier run has left is completed when the account's session begins, and when the realtime channel
/// opens.
class PendingVoiceCalls : public SessionPart {
public:
    explicit PendingVoiceCalls(Session session);
    void end() override;

    /// Writes down that a session is asked for; it has to be finished.
    Task<> begin(QUuid attempt);
    /// Writes down what is known of it.
    void update(const PendingVoiceCall& call) const;
    /// The session is over. With the token it can be closed when the account is no longer the program's.
    void finish(const PendingVoiceCall& call, const QString& closeToken);
    /// A session goes on, or is being completed.
    bool isBusy() const { return !present.empty(); }

private:
    using Send = std::function<Task<>(Endpoint)>;

    Task<> completeLeftovers();
    Task<> complete(PendingVoiceCall call);
    Task<> upload(QString liveID, LiveTranscriptChunk turn);
    Task<> close(PendingVoiceCall call, Send send);
    Task<> closeAfterwards(PendingVoiceCall call, QString token);
    /// Nothing is done for it at present.
    void leave(const QUuid& attempt);
    Task<> settled();

    const QString folder;
    const Log log{"VynVoice"};
    /// The sessions that go on, and those that are being completed.
    std::set<QUuid> present;
    Answer<std::monostate> change;
    /// What the service hasn't confirmed to be closed, with the tokens for it.
    std::map<QUuid, std::pair<PendingVoiceCall, QString>> open;
};
