#include "Features.h"

#include "AskReplies.h"
#include "ChatAlerts.h"

void startFeatures(const MacSession& session) {
    session.get<AskReplies>();
    session.get<ChatAlerts>();
}
