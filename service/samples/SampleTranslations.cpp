#include "SampleTranslations.h"

#include <QStringList>

namespace service {

namespace {

struct Phrase {
    const char* text;
    const char* english;
    const char* german;
};

constexpr Phrase phrases[]{{"Boa noite! Amanhã mando-te fotografias das amostras.",
                            "Good night! Tomorrow I’ll send you photos of the samples.",
                            "Gute Nacht! Morgen schicke ich dir Fotos der Muster."},
                           {"Schöne Grüße aus dem neuen Büro! Der Blick auf die Elbe ist unbezahlbar.",
                            "Greetings from the new office! The view of the Elbe is priceless.",
                            "Schöne Grüße aus dem neuen Büro! Der Blick auf die Elbe ist unbezahlbar."},
                           {"最高でした！最後の曲を録音したので聞いてみて。",
                            "It was wonderful! I recorded the last song, have a listen.",
                            "Es war wunderbar! Ich habe das letzte Lied aufgenommen, hör mal."},
                           {"蛋糕很好吃！下次我来做。", "The cake was delicious! Next time I’ll make one.",
                            "Der Kuchen war köstlich! Nächstes Mal backe ich."},
                           {"وصلت إلى الفصل الخامس، والمنارة ما زالت مضاءة.",
                            "I’ve reached chapter five, and the lighthouse is still lit.",
                            "Ich bin bei Kapitel fünf, und der Leuchtturm brennt noch."}};

} // namespace

QString translated(const QString& text, const QString& language) {
    const bool isGerman = language.startsWith("de");
    const bool isEnglish = language.startsWith("en");
    for (const auto& phrase : phrases)
        if (text == phrase.text)
            return isGerman ? phrase.german : isEnglish ? phrase.english : "";
    return isEnglish ? text : QString();
}

} // namespace service
