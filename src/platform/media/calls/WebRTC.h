#pragma once

#include "GStreamer.h"

#ifndef GST_USE_UNSTABLE_API
#define GST_USE_UNSTABLE_API
#endif
#include <gst/sdp/sdp.h>
#include <gst/webrtc/webrtc.h>

/// The functions for calls that aren't in GStreamer's main library. They are loaded for the first call.
struct WebRTC {
    decltype(&gst_sdp_message_as_text) sdp_message_as_text;
    decltype(&gst_sdp_message_free) sdp_message_free;
    decltype(&gst_sdp_message_new_from_text) sdp_message_new_from_text;
    decltype(&gst_webrtc_session_description_free) session_description_free;
    decltype(&gst_webrtc_session_description_new) session_description_new;
};
extern WebRTC webrtc;

/// Only call this on a worker thread. Throws `MediaFailure` if something isn't installed.
void startWebRTC();
