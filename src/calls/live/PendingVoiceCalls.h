#pragma once

#include "Endpoint.h"
#include "Log.h"
#include "PendingVoiceCall.h"
#include "Session.h"
#include "SharedPromise.h"

/// Completes the account's voice sessions with agents: closes them and uploads their transcripts. Sessions
/// from earlier runs are completed when the account's session begins, and when the realtime channel opens.
class PendingVoiceCalls : public SessionPart {
public:
    explicit PendingVoiceCalls(Session session);
    void end() override;

    /// Stores that a voice session is about to be requested. It has to be finished later.
    Task<> begin(QUuid attempt);
    /// Updates the stored data of a voice session.
    void update(const PendingVoiceCall& call) const;
    /// Completes a voice session. With `closeToken`, it can be closed even after the account's own session
    /// has ended.
    void finish(const PendingVoiceCall& call, const QString& closeToken);
    /// Whether a voice session is running or being completed.
    bool isBusy() const { return !activeAttempts.empty(); }

private:
    using Send = std::function<Task<>(Endpoint)>;

    Task<> completeLeftovers();
    Task<> complete(PendingVoiceCall call);
    Task<> upload(QString liveID, LiveTranscriptChunk turn);
    Task<> close(PendingVoiceCall call, Send send);
    Task<> closeAfterwards(PendingVoiceCall call, QString token);
    /// Call this when the session is no longer running or being completed.
    void release(const QUuid& attempt);
    Task<> waitUntilIdle();

    const QString folder;
    const Log log{"VynVoice"};
    /// The voice sessions that are running or being completed.
    std::set<QUuid> activeAttempts;
    SharedPromise<std::monostate> change;
    /// Finished voice sessions that the service may not have closed yet, with the tokens for closing them.
    std::map<QUuid, std::pair<PendingVoiceCall, QString>> unclosedCalls;
};
