#include "DirectConversation.h"

#include "Person.h"

Chat DirectConversation::chat(const Person& person) const {
    return {.conversationId = id,
            .type = "direct",
            .title = person.name(),
            .assistantId = assistantId,
            .avatarUrl = person.avatarUrl,
            .memberIds = QStringList{person.id}};
}
