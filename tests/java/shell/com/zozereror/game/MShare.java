package com.zozereror.game;

public class MShare {
    /** It was shared; the game needn't know. */
    static native void onShare();

    /** {"path": a picture to share}. True: the phone has begun to. Without this class, or when it can't, the button goes at its first tap. */
    static boolean canShare() { return true; }

    static boolean share(String json) {
        Notes.add("MShare.share", json);
        String path = json.replaceAll(".*\"path\":\"([^\"]*)\".*", "$1");
        Shell.elsewhere(MShare::onShare);
        return new java.io.File(path).length() > 0;
    }
}
