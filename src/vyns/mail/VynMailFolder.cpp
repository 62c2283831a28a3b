#include "VynMailFolder.h"

#include "VynMail.h"

#include <QSet>
#include <algorithm>

VynMailFolder::VynMailFolder(const QString& name)
    : name(name) {}

void VynMailFolder::addPage(std::vector<VynEmail> page, bool older) {
    if (!older)
        mails.clear();
    const auto before = mails.size();
    const bool isFull = page.size() == size_t(VynMail::pageSize);
    QSet<QString> known;
    for (const auto& mail : mails)
        known.insert(mail.id);
    for (auto& mail : page) {
        if (known.contains(mail.id))
            continue;
        known.insert(mail.id);
        mails.push_back(std::move(mail));
    }
    show();
    more = isFull && mails.size() > before;
    loaded = true;
}

void VynMailFolder::clear() {
    mails.clear();
    rows.set({});
    more = false;
    loaded = false;
}

bool VynMailFolder::contains(const std::vector<VynEmail>& page) const {
    return std::ranges::all_of(
        page, [this](const VynEmail& mail) { return std::ranges::count(mails, mail.id, &VynEmail::id) > 0; });
}

void VynMailFolder::show() {
    std::vector<Row> shown;
    times.observe([&] {
        for (const auto& mail : mails)
            shown.push_back(rowOf(mail));
    });
    rows.set(std::move(shown));
}

VynMailFolder::Row VynMailFolder::rowOf(const VynEmail& mail) const {
    return {.mail = mail.id,
            .person = name == u"sent" ? mail.recipients() : mail.sender(),
            .subject = mail.title(),
            .time = mail.time(),
            .preview = mail.preview.value_or(QString())};
}

#include "moc_VynMailFolder.cpp"
