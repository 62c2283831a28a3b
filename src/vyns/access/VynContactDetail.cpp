#include "VynContactDetail.h"

void VynContactDetail::begin() {
    entry = list->selected;
    busy.setBinding([this] { return list->working || list->access->busy || list->requests->busy; });
    waiting.setBinding([this] { return list->working || (list->access->busy && !list->access->loaded); });
    error.setBinding([this] { return list->access->error.value(); });
    update();
}

void VynContactDetail::update() {
    std::optional<Page> page;
    changes.observe([&] {
        // The page closes after the action, and the list shows the result.
        if (list->working || list->selected != entry)
            return;
        const auto known = list->access->find(entry);
        if (const auto request = list->request(entry))
            page = pageOf(*request);
        else if (known && list->tab != VynContactsModel::Requests)
            page = pageOf(contact = *known);
        else
            page = Page{.title = known ? known->name() : tr("Contacts"), .note = tr("Unavailable")};
    });
    if (!page)
        return;
    title = page->title;
    identity = page->identity;
    note = page->note;
    canEdit = page->canEdit;
    settings.set(std::move(page->settings));
    answers.set(std::move(page->answers));
    actions.set(std::move(page->actions));
}

VynContactDetail::Page VynContactDetail::pageOf(const VynRequest& request) const {
    Page page{.title = list->nameOf(request), .identity = list->identityOf(request)};
    const auto& known = list->requests->requests.value();
    const bool isAvailable = list->isAvailable(request);
    if (known.canAnswer(request))
        page.answers = {
            {.choice = Accept, .text = tr("Accept"), .symbol = "checkmark", .possible = isAvailable},
            {.choice = Decline, .text = tr("Decline"), .symbol = "xmark", .removes = true}};
    else if (request.source() == known.vyn && known.canWithdraw)
        page.answers = {
            {.choice = Withdraw, .text = tr("Withdraw request"), .symbol = "arrow.uturn.backward"}};
    else
        page.note = tr("Pending");
    if (isAvailable && known.canBlock(request))
        page.actions = {
            {.choice = BlockSender, .text = tr("Block"), .symbol = "hand.raised", .removes = true}};
    return page;
}

VynContactDetail::Page VynContactDetail::pageOf(const VynContact& contact) const {
    Page page{.title = contact.name(), .canEdit = contact.canEdit};
    const bool isAvailable = contact.peer.isAvailable();
    if (contact.connected && isAvailable && !contact.blocked)
        for (const auto setting : contactSettings)
            page.settings.push_back(
                {.setting = setting, .title = titleOf(setting), .on = contact.preferences[setting]});
    if (!contact.manageable())
        return page;

    auto& actions = page.actions;
    if (list->tab == VynContactsModel::Add && list->requests->loaded &&
        list->requests->requests.value().canInvite(contact))
        actions.push_back({.choice = Invite,
                           .text = contact.sameCreator() ? tr("Connect") : tr("Send request"),
                           .symbol = "person.badge.plus"});
    if (contact.blocked)
        actions.push_back({.choice = Unblock, .text = tr("Unblock"), .symbol = "hand.raised.slash"});
    else if (isAvailable)
        actions.push_back({.choice = Block, .text = tr("Block"), .symbol = "hand.raised", .removes = true});
    if (contact.connected)
        actions.push_back({.choice = Disconnect,
                           .text = tr("Disconnect"),
                           .symbol = "person.badge.minus",
                           .removes = true});
    return page;
}

void VynContactDetail::changeSetting(int setting, bool on) {
    list->access->changeSetting(entry, ContactSetting(setting), on);
}

void VynContactDetail::press(int action) {
    switch (action) {
    case Block:
    case BlockSender:
        return confirmationRequested(action, tr("Block"),
                                     tr("Block %1 for %2?").arg(title.value(), vyn.value()),
                                     tr("These accounts won’t be able to message each other."));
    case Disconnect:
        return confirmationRequested(
            action, tr("Disconnect"), tr("Disconnect %1 from %2?").arg(title.value(), vyn.value()),
            tr("This clears saved choices and pending requests. Reconnecting starts fresh."));
    default:
        perform(action);
    }
}

void VynContactDetail::perform(int action) {
    const auto session = list->access->session;
    const auto known = list->requests->requests.value();
    using Answer = VynRequests::Action;
    const auto respond = [&](Answer answer) {
        list->perform([=, id = entry] { return VynRequests::respond(known, id, answer, session); });
    };
    const auto change = [&](VynContact::Change change) {
        list->perform([=, contact = contact] { return VynContact::apply(contact, change, session); });
    };
    switch (Action(action)) {
    case Accept:
        return respond(Answer::approve);
    case Decline:
        return respond(Answer::decline);
    case Withdraw:
        return respond(Answer::withdraw);
    case BlockSender:
        return list->perform([=, id = entry] { return VynRequests::blockSender(known, id, session); });
    case Invite:
        return list->perform([=, contact = contact] { return VynRequests::invite(known, contact, session); });
    case Unblock:
        return change(VynContact::Change::unblock);
    case Block:
        return change(VynContact::Change::block);
    case Disconnect:
        return change(VynContact::Change::disconnect);
    }
}

#include "moc_VynContactDetail.cpp"
