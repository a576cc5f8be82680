#pragma once

// Where the game begins: where a guide was left, where the notification that opened the game points, at the
// day's check-in, or else in the city.
enum class FirstScene {
    City,
    Stages,  // Those of the first scene of the campaign.
    DriftMapWithEye,
    DriftBoss,
    Drift,
    Farm,
    Kitchen,
    SpiritExchange,
    Bathhouse,
    GuildGuard,
    Expeditions,
    Tasks,
    CheckIn
};

// Chooses the check-in once for each day of play.
FirstScene chooseFirstScene();
void openFirstScene(FirstScene scene);
