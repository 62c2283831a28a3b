#include "Benchmark.h"
#include "SampleAccount.h"
#include "StoredHistory.h"

namespace {

std::function<std::function<void()>()> opening(int limit) {
    return [limit] {
        return [&account = SampleAccount::shared(), limit] {
            const auto& chat = account.longChat.conversationId;
            History history;
            history.apply(*account.index.page(chat, limit), chat, false);
            history.transcript();
        };
    };
}

std::function<std::function<void()>()> search(const QStringList& words) {
    return [words] {
        return [&account = SampleAccount::shared(), words] {
            account.index.matches(words, account.scopes, HistoryQuery::Kind::all, {}, false);
        };
    };
}

const Benchmark opened("A chat with 5,000 cached messages opened", 50, opening(StoredHistory::newestRows));
const Benchmark scrolled("All its cached messages read", 50, opening(5000));

const Benchmark received("A message added to its cache", 20, [] {
    return [&account = SampleAccount::shared()] {
        auto& page = account.longHistory;
        page.messages.push_back(account.receive());
        page.messages.erase(page.messages.begin());
        page.hasMore = true;
        page.cursor = QString::number(page.messages.front()->sequenceId);
        account.index.save(page, account.longChat.conversationId);
    };
});

const Benchmark frequent("100,000 messages searched for a frequent word", 20, search({"the"}));
const Benchmark several("... for several words", 20, search({"tomorrow", "report", "people"}));
const Benchmark missing("... for a word that none has", 20, search({"zzzzzz"}));
const Benchmark brief("... for two letters that none has", 20, search({"7%"}));

} // namespace
