package com.zozereror.game;

public class MShare {
    static native void onShare();

    static boolean canShare() { return true; }

    static boolean share(String json) {
        Notes.add("MShare.share", json);
        String path = json.replaceAll(".*\"path\":\"([^\"]*)\".*", "$1");
        Shell.elsewhere(MShare::onShare);
        return new java.io.File(path).length() > 0;
    }
}
