#include "SpokenText.h"

#include "FaceCodes.h"

QString SpokenText::of(const QString& shown) const {
    return FaceCodes::plain(shown);
}

#include "moc_SpokenText.cpp"
