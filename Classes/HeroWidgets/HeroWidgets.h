#pragma once

// Lets scene files hold VWHero, VWCharacter, VWHeroTitle, VWHeroValues, HeroStars, AwakeMarks and HeroFigure.
void registerHeroWidgets();
