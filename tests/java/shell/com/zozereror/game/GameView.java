package com.zozereror.game;

/** Where an app shows the game: the entries of the library, and what the game asks of the view. */
public class GameView {
    public static final int BEGAN = 0, MOVED = 1, ENDED = 2, CANCELLED = 3;
    public static final int BACKSPACE = 0, RETURN = 1, TAB = 2;

    static int keyboardHeight = 0;

    /** First of all. Folders of plain files: the resources, and one for what the game stores. */
    public static native void setFolders(String resources, String data);
    /** On the thread that draws, with its context; in pixels. The first starts the game, others restore what went with the last context. */
    public static native void surfaceCreated(int width, int height);
    public static native void surfaceChanged(int width, int height);
    /** On the same thread: draws into the context, which the app then shows. False: the game has ended. */
    public static native boolean drawFrame();
    /** As the player leaves, before the drawing stops, and when they are back. */
    public static native void toBackground();
    public static native void toForeground();
    /** 0 began, 1 moved, 2 ended, 3 cancelled; in pixels from the view's top left. */
    public static native void touch(int kind, int finger, float x, float y);
    /** What was typed; what an input method is still putting together, and "" when it is done. */
    public static native void type(String text);
    public static native void compose(String text);
    /** 0 backspace, 1 return or "send", 2 tab or "next". */
    public static native void press(int key);
    /** How many pixels of the view the keyboard hides; 0 when it has gone, whoever put it away. */
    public static native void keyboardCovers(int height);

    /** 0: hide it. 1: show it for a text, 2 for a password, 3 with a key to send. Said again at each tap on a field. */
    static void showKeyboard(int kind) {
        Notes.add("GameView.showKeyboard", kind);
        keyboardCovers(kind == 0 ? 0 : keyboardHeight);
    }
}
