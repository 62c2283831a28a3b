#include "Features.h"

#include "AskReplies.h"

void startFeatures(const MacSession& session) {
    session.get<AskReplies>();
}
