#include "CameraFormat.h"

#include "GStreamer.h"

namespace {

/// Some cameras report their 30 pictures per second as 30.00003.
constexpr char usableFormats[] =
    "video/x-raw,framerate=[1/1,30999/1000];image/jpeg,framerate=[1/1,30999/1000]";

} // namespace

QByteArray formatForCall(const QByteArray& offered) {
    startGStreamer();
    const CapsPointer all(gst.caps_from_string(offered.constData()));
    const CapsPointer wanted(gst.caps_from_string(usableFormats));
    // Keeps the order of the camera.
    const CapsPointer usable(all ? gst.caps_intersect_full(all.get(), wanted.get(), GST_CAPS_INTERSECT_FIRST)
                                 : nullptr);
    QByteArray best;
    std::pair<int, double> bestRank;
    for (guint i = 0; usable && i < gst.caps_get_size(usable.get()); ++i) {
        auto* format = gst.caps_get_structure(usable.get(), i);
        gst.structure_fixate_field_nearest_int(format, "width", 1280);
        gst.structure_fixate_field_nearest_int(format, "height", 720);
        gst.structure_fixate_field_nearest_fraction(format, "framerate", 30, 1);
        int width = 0, height = 0, rate = 0, per = 1;
        if (!gst.structure_get_int(format, "width", &width) ||
            !gst.structure_get_int(format, "height", &height) ||
            !gst.structure_get_fraction(format, "framerate", &rate, &per))
            continue;
        const std::pair rank(std::abs(width - 1280) + std::abs(height - 720), -double(rate) / per);
        if (!best.isEmpty() && rank >= bestRank)
            continue;
        bestRank = rank;
        const QByteArray kind = gst.structure_get_name(format);
        best = kind + ",width=" + QByteArray::number(width) + ",height=" + QByteArray::number(height) +
               ",framerate=" + QByteArray::number(rate) + "/" + QByteArray::number(per);
    }
    return best;
}
