#include "SearchHitsModel.h"

#include "ChatEvents.h"
#include "ChatHistoryNotifier.h"
#include "ChatVisits.h"
#include "Inbox.h"
#include "QueryEditor.h"
#include "SearchResults.h"
#include "SearchScope.h"
#include "Worker.h"

#include <algorithm>

namespace {

/// A thread for creating the rows, because there can be hundreds of them.
Worker& writer() {
    static Worker worker;
    return worker;
}

} // namespace

SearchHitsModel::SearchHitsModel() {
    starting = true;
    openedRow = -1;
}

SearchHitsModel::~SearchHitsModel() = default;

void SearchHitsModel::begin() {
    resumes = !search->place().opened.isEmpty();
    if (!conversation) {
        const auto change = [this] { revision = revision + 1; };
        connect(&store->events, &ChatEvents::handled, this, [change](const ChatEvent& event) {
            if (event.type == u"message.updated" || event.type == u"message.deleted")
                change();
        });
        connect(&store->session.get<ChatHistoryNotifier>(), &ChatHistoryNotifier::historyReset, this, change);
    }
    restartIfChanged();
}

SearchHitsModel::Subject SearchHitsModel::subject() const {
    Subject subject{.query = search->query,
                    .overview = overview,
                    .revision = conversation ? conversation->revision.value() : revision.value()};
    subject.query.text = subject.query.term();
    const auto add = [&](const Chat& chat, const Conversation* open) {
        subject.chats.push_back({.id = chat.conversationId,
                                 .member = chat.historyMembershipId,
                                 .cleared = chat.historyClearedSeq.value_or(0),
                                 .denied = open && open->accessDenied});
    };
    if (conversation) {
        add(conversation->chat, conversation);
        return subject;
    }
    const auto open = store->openConversations();
    for (const auto& chat : store->inbox.chats.value()) {
        const auto known = open.find(chat.conversationId);
        add(chat, known == open.end() ? nullptr : known->second.get());
    }
    // Ignore the order of the chats. It changes with each new message, which must not restart the search.
    std::ranges::sort(subject.chats, {}, [](const auto& chat) { return chat.id; });
    return subject;
}

void SearchHitsModel::restartIfChanged() {
    Subject now;
    subjects.observe([&] { now = subject(); });
    if (results && now == wanted)
        return;
    opensFirst = opensFirst && now.isSameSearch(wanted);
    wanted = std::move(now);
    results = std::make_shared<SearchResults>();
    searched = false;
    finding.reset();
    loading.reset();
    finding = scope.start(find(results, wanted.query));
    // If the same search is repeated, load as many rows as before, so that the list can keep its position.
    const bool again = shownResults && shown.isSameSearch(wanted);
    const auto opened = resumes && !overview ? size_t(search->place().row) + 1 : 0;
    loading = scope.start(loadPages(results, again ? size(*shownResults) : opened));
    update();
}

Task<> SearchHitsModel::find(Results results, HistoryQuery query) {
    co_await results->local(std::move(query), SearchScope(store, conversation));
    searched = true;
}

size_t SearchHitsModel::size(const SearchResults& results) const {
    return wanted.overview ? results.overview.value().size() : results.matches.value().size();
}

Task<> SearchHitsModel::loadPage(Results results) {
    if (wanted.overview)
        co_await results->loadOverview(wanted.query.text, store->session);
    else
        co_await results->loadMessages(wanted.query, SearchScope(store, conversation));
}

Task<> SearchHitsModel::loadPages(Results results, size_t minimum) {
    refilling = minimum > 0;
    size_t before;
    do {
        before = size(*results);
        co_await loadPage(results);
    } while ((results->more.value() || results->before.value()) && results->error.value().isEmpty() &&
             size(*results) < minimum && size(*results) > before);
    refilling = false;
}

void SearchHitsModel::load() {
    loading.reset();
    // If the visible rows are still being reloaded, load them again together with the next ones.
    const bool again = results != shownResults && shownResults && shown.isSameSearch(wanted);
    loading = scope.start(loadPages(results, again ? size(*shownResults) + 1 : 0));
}

void SearchHitsModel::update() {
    bool isReady = false;
    resultChanges.observe([&] {
        const bool again = shownResults && shown.isSameSearch(wanted);
        const bool isFilled = !results->loading && !refilling;
        const bool hasPart = results == shownResults ? !refilling : searched && !again;
        isReady = isFilled || hasPart;
        // The list also has to be updated when these change.
        results->overview.value();
        results->matches.value();
        results->error.value();
    });
    if (!isReady)
        return;
    showing.reset();
    showing = scope.start(show(results));
}

Task<> SearchHitsModel::show(Results results) {
    const auto subject = wanted;
    auto hits =
        co_await writer().run([isOverview = subject.overview, chats = results->overview.value(),
                               messages = results->matches.value(), conversations = results->conversations] {
            return isOverview ? SearchHit::ofChats(chats) : SearchHit::ofMessages(messages, conversations);
        });
    const bool isOther = shownResults && !subject.isSameSearch(shown);
    shown = subject;
    shownResults = results;
    term = subject.query.text;
    rows.set(std::move(hits));
    openedRow = rows.indexOf(search->place().opened);
    if (openedRow >= 0 && std::exchange(resumes, false))
        Q_EMIT begun(openedRow);
    else if (isOther)
        Q_EMIT begun(0);
    showState();
    openWanted();
}

void SearchHitsModel::showState() {
    const auto& now = *shownResults;
    const bool isEmpty = size(now) == 0;
    const bool isBusy = now.loading;
    const bool isWhole = !now.more.value() && !now.before.value();
    error = now.error.value();
    starting = isBusy && isEmpty;
    emptyTitle = isEmpty && !isBusy && isWhole && error.value().isEmpty() && !term.value().isEmpty()
                     ? tr("No matches")
                     : QString();
    if (shown.overview) {
        const auto& chats = now.overview.value();
        const bool hasNames =
            std::ranges::all_of(chats, [](const auto& match) { return match.matchType == u"name"; });
        moreTitle = !isWhole && !isBusy && hasNames ? tr("More chats") : QString();
        offersAll =
            !isWhole || std::ranges::any_of(chats, [](const auto& match) { return match.messageCount > 0; });
    } else {
        moreTitle = !isWhole && !isBusy && error.value().isEmpty() ? tr("More results") : QString();
        offersAll = false;
    }
}

void SearchHitsModel::open(int row) {
    if (row < 0 || row >= rows.rowCount())
        return;
    // Use a copy, because opening the result can change the list.
    const auto hit = rows.at(row);
    search->open(hit.id, row);
    resumes = false;
    openedRow = row;
    if (!conversation) {
        if (hit.chat.conversationId.isEmpty())
            return;
        store->read_visits()->openSearchResult(hit.chat, hit.message);
    }
    Q_EMIT opened(hit.message);
}

void SearchHitsModel::openFirst() {
    // The search may not have started yet for the last letter.
    restartIfChanged();
    opensFirst = true;
    openWanted();
}

void SearchHitsModel::openWanted() {
    if (!opensFirst || results != shownResults)
        return;
    opensFirst = rows.rowCount() == 0 && results->loading;
    if (rows.rowCount() > 0)
        open(0);
}

void SearchHitsModel::filterBySender(const QString& message) {
    const auto& messages = shownResults->matches.value();
    const auto found =
        std::ranges::find(messages, message, [](const SharedMessage& other) { return other->messageId; });
    if (found == messages.end())
        return;
    const auto& sender = (*found)->author.user;
    search->change([&](HistoryQuery& query) { query.filters.sender = {sender.id, sender.name()}; });
}

bool SearchHitsModel::isHidden(const Chat& chat) const {
    return store->inbox.hidden.contains(chat.conversationId);
}

void SearchHitsModel::showInChats(const Chat& chat) {
    store->inbox.hidden.show(chat.conversationId);
}

#include "moc_SearchHitsModel.cpp"
