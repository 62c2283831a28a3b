#include "PictureAnimation.h"

namespace {

/// Larger pictures aren't animated, because each frame is painted completely, many times a second.
constexpr qint64 maxMovingPixels = 4'000'000;

} // namespace

PictureAnimation::PictureAnimation(const QString& file, const PictureForm& form)
    : reader(file)
    , form(form) {}

std::shared_ptr<PictureAnimation> PictureAnimation::open(const QString& file, const PictureForm& form) {
    std::shared_ptr<PictureAnimation> animation(new PictureAnimation(file, form));
    const auto& reader = animation->reader;
    const auto size = reader.size();
    const bool moves = reader.format() != PictureFormat::heif && !size.isEmpty() &&
                       qint64(size.width()) * size.height() <= maxMovingPixels && reader.count() > 1;
    return moves ? animation : nullptr;
}

PictureReader::Frame PictureAnimation::next() {
    auto frame = reader.next(form.size);
    frame.picture = shaped(frame.picture, form);
    // Browsers also prolong frames that have hardly any duration.
    if (frame.duration < std::chrono::milliseconds(20))
        frame.duration = std::chrono::milliseconds(100);
    return frame;
}
