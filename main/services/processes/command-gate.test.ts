/*
 * Pins down which commands classifyCommand lets an agent run at once and which need asking first.
 * The first table holds the allowed ones, the second the others, and many entries of the two
 * differ only by a flag or an argument: git remote -v passes, git remote -v add a b does not.
 */
import { expect, it } from 'vitest'
import { classifyCommand } from './command-gate.ts'

/**
 * Makes one command of each line and strips the space around it, so commands whose outer space or
 * line break matters cannot be written this way.
 */
const lines = (text: string) => text.trim().split(/\s*\n\s*/)

// The test puts a space before each command, which must not change the answer. Installing what the
// project lists passes, as in pip install -r requirements.txt, while naming a new package, as in
// pip install requests, asks.
it.each(
  lines(`
    npm test
    npm install
    npm ci
    npm
    pnpm run build
    yarn why react
    tsc
    eslint src
    git status
    GIT STATUS
    git log --oneline
    git branch
    git remote -v
    git tag --sort=name
    git log main..dev
    git fetch --all --prune
    grep -rn https://x.test/a src
    npm ci --ignore-scripts
    vitest --run src
    python -m pytest -m slow
    python -m coverage run -m pytest
    python -m coverage report -m
    go test -run x ./...
    gradle :app:build
    ls src
    grep -r foo src
    find . -name x.ts
    sed -n 1,20p README.md
    node tools/build.mjs
    python script.py
    python -m pytest tests
    python3 -Bm unittest
    pip install -r requirements.txt -q
    pip install -e .
    cargo build --release
    cargo --version
    go test ./...
    go run ./cmd/app
    poetry install
    bundle install
    mvn -q test
    make test
    ruby -Itest test/a.rb
    docker ps
`),
)('lets an agent run %s', (command) => expect(classifyCommand(` ${command}`).allowed).toBe(true))

// Many entries are other spellings of something refused: flags run together (python -Bc), long
// flags cut short (git branch --del), values glued to a flag (make -C/tmp). Paths that lead out of
// the folder and shell signs such as a pipe, a quote or a star ask as well, even behind a plain
// ls. lsof shows that a name which merely begins like an allowed one does not pass. The last three
// stand outside lines, which would trim or split them.
it.each([
  ...lines(`
    rm -rf build
    git checkout main
    git reset
    git push origin main -f
    npm run git push --force-with-lease
    sudo ls
    kill 1
    npm install left-pad
    npm install-test x
    npm run env
    npx vitest
    node -e 1
    node -pe 1
    node --import=./x.mjs a.js
    python -c 1
    python -Bc 1
    python -m venv
    python -m PYTEST
    python -mpip install x
    python -Im pip install x
    pip install requests
    pip install -rhttps://x.test/r.txt
    pip install --index=x -r r.txt
    pip uninstall x
    cargo -q install x
    cargo +nightly install x
    cargo add x
    go install x
    go -C . install x@latest
    go run x.test/a
    poetry -n add x
    bundle exe rake
    dotnet tool install x
    mvn group:plugin:1.0:run
    make CC=gcc
    make
    ruby -ne 1
    git push
    git remote add a b
    git remote -v add a b
    git branch -D x
    git branch --del x
    git tag -d old
    git fetch --upload-pac=./x .
    git log --outp=x
    git -c a.b=c status
    find . -delete
    fd -x ls
    tree -ao x
    docker run x
    ls ../
    cat /etc/hosts
    cat file:x
    tsc --outDir=/tmp/x
    tsc @/etc/passwd
    date -f/etc/passwd
    file -f../private x
    make -C/tmp all
    pip install -e/tmp/x
    npm ci --@acme:registry=https://x.test/
    npm install -g
    npm run -s env
    node --inspect_brk=0.0.0.0 a.js
    python -m coverage run -m pip install x
    python -m mypy --install-types src
    ruby -S gem install x
    fd -1x rm
    rg --hostname-bin=x y
    go test -exec rm ./...
    go build --toolexec=rm .
    go env -u GOFLAGS
    make CC:=gcc
    make .SHELLFLAGS=-x all
    make -ESHELL=x all
    git fetch origin +main:dev
    git fetch -pP
    cargo publish
    poetry config x y
    mvn clean deploy
    gradle :app:publish
    dotnet user-secrets list
    dotnet restore -s https://x.test/
    eslint --init
    vitest init browser
    playwright install-deps
    sed -n 1p -i x
    ls "a b"
    ls; ls
    ls | wc
    ls > x
    ls $HOME
    ls *
    lsof
  `),
  '',
  'ls\n',
  'ls\nls',
])('asks before %j', (command) => expect(classifyCommand(command).allowed).toBe(false))
