-- For the tests: a skill does what its record says under "does", or under "code" with a function below.
-- A team skill's record doesn't come here, so it hurts the first enemy by the number in its name.
local CODE = {
    fail = function() error("broken skill") end,
    -- Shows what it was told: in the log, and as damage where a test counts on it.
    echo = function(input) return {echo = input} end,
    repeat_blow = function(input) return {skill_dmg = {p2 = input.dmg}} end,
    count = function(input)
        local casts = (input.store.casts or 0) + 1
        return {skill_dmg = {p1 = casts}, store = {casts = casts}}
    end,
    own_energy = function(input) return {skill_dmg = {p1 = 10 + input.team[input.fire_idx].energy}} end,
}

function run_formula(input)
    local skill = input.skill_info
    if not skill then return {skill_dmg = {p1 = input.sname:match("%d+")}} end
    return skill.code and CODE[skill.code](input) or skill.does
end
