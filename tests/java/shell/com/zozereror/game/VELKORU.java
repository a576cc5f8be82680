package com.zozereror.game;

/** An older one, without loginOutMsg. */
public class VELKORU {
    static void openFaceBook() { Notes.add("VELKORU.openFaceBook"); }
    static void openTwitter() { Notes.add("VELKORU.openTwitter"); }
}
