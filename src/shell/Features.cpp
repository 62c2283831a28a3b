#include "Features.h"

#include "AskReplies.h"
#include "CallController.h"
#include "ChatAlerts.h"
#include "ChatStore.h"
#include "DecisionAnswers.h"
#include "MessageReminders.h"
#include "PendingVoiceCalls.h"

void startFeatures(const Session& session) {
    if (session.account.id.isEmpty())
        return;
    session.get<ChatStore>();
    session.get<PendingVoiceCalls>();
    session.get<CallController>();
    session.get<AskReplies>();
    session.get<DecisionAnswers>();
    session.get<ChatAlerts>();
    session.get<MessageReminders>().restoreNotifications();
}
