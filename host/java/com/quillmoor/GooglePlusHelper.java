package com.quillmoor;

/** The second kit's other network, which only reports. */
public final class GooglePlusHelper {
    private GooglePlusHelper() {}

    public static native void processStarted();
    public static native void processEnded();
}
