#include "VynMailFolder.h"

#include "VynMail.h"

#include <QSet>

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
