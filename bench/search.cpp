#include "Benchmark.h"
#include "LocalMessages.h"
#include "SampleAccount.h"
#include "SearchHit.h"
#include "SearchedChats.h"

namespace {

/// All the work of a search, from the entered words to the rows of the list.
std::function<std::function<void()>()> search(const QString& text, bool isLoaded) {
    return [text, isLoaded] {
        return [&account = SampleAccount::shared(), query = HistoryQuery{.text = text}, isLoaded] {
            std::vector<SharedMessage> found;
            for (auto& [conversation, indexed] :
                 account.index.matches(query.words(), account.scopes, query.kind, {}, false)) {
                LocalMessages messages{.conversation = conversation, .indexed = std::move(indexed)};
                if (isLoaded && conversation == account.longChat.conversationId)
                    messages.loaded = account.longHistory.messages;
                for (const auto& hit : messages.find(query, false))
                    found.push_back(hit.message);
            }
            SearchHit::ofMessages(found, SearchedChats());
        };
    };
}

const Benchmark frequent("A frequent word found and listed", 20, search("the", false));
const Benchmark several("... several words", 20, search("tomorrow report people", false));
const Benchmark loaded("... in a chat with 5,000 loaded messages, too", 40, search("the", true));

} // namespace
